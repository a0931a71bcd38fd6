// Logs and a goat stand in the scout's way. Who is tapped goes aside.
#pragma once

#include "engine/screen/animator.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"

namespace scout_beaver::game2 {
using namespace minigame;

// Stands above the logs and the goat.
class ScoutBeaverGame2 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  bool IsRight(Ref<SceneObject>) override { return true; }
  void Right(Ref<SceneObject> thing) override;
  void Touched() override {}

  std::vector<Ref<SceneObject>> clickableObjects;  // the logs
  Ref<SceneObject> goatObject;
  std::vector<Ref<SceneObject>> goatPositions;  // where it goes, tap by tap
  ClipPtr tapWoodSound;
  std::vector<ClipPtr> tapGoatSounds;
  ClipPtr intro, round_1_intro, round_1_task, round_1_outro, round_2_task, round_2_outro;

 private:
  void TapWood(Ref<SceneObject> wood);
  Task<> SetupNextGame();
  Task<> ActionOnGoat();
  Task<> GameEndAction();
  void ChooseToShowHint();
  void GoatHint();
  std::size_t goatPositionCounter = 0;
};

}  // namespace scout_beaver::game2
