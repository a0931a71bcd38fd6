// Tulma throws a frisbee to Zumel. The child draws it along its road in the air, and a rainbow comes out behind it:
// three throws, each on a longer way (art_game_mini1.h), and a mark on the panel for each.
#pragma once

#include "engine/screen/figure_actor.h"
#include "episodes/art/game1/art_game_mini1.h"
#include "minigame/common_game_class.h"

namespace art::game1 {

class ArtGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  std::vector<Ref<ArtGameMini1>> listOfGames;  // all but the first one are inactive
  Ref<Actor> rig;                              // who catches the frisbee
  PictureRef caught;                           // the frisbee in his hand
  Ref<Sprite> thrown;                          // and on its way back
  Ref<SceneObject> progressPanel;              // a mark for each round, with its emblem below
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  ClipPtr soundAction1, soundAction2, intro;
  std::vector<ClipPtr> tasks, outros;  // one a round

 private:
  Task<> PlayRounds();
  bool IsLast() const { return activeGameID + 1 == listOfGames.size(); }
  void ThrowBack();
  void OnGameCompleted();
  void React();
  Task<> ShowPanel();
  Tween HidePanel(float seconds);
  Task<> StopGame();

  std::size_t activeGameID = 0;
};

}  // namespace art::game1
