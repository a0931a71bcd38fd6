// A room full of things, and a frame that shows one of them. Who finds it and taps it sees it jump into the frame.
#pragma once

#include "engine/pictures/sprite.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"

namespace friendsday::game1 {
using namespace minigame;

// Stands above all that can be tapped.
class FriendsDayGame1 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  // Whoever taps the sample in the frame is right, too.
  bool IsRight(Ref<SceneObject> thing) override { return thing->name == _itemsList.at(_round)->name; }
  void Wrong(Ref<SceneObject> thing) override;
  void Touched() override {}  // who taps everything is helped all the same

  std::vector<Ref<SceneObject>> _itemsList;  // to be found, in their order
  Ref<SceneObject> _slot;                    // the frame
  ClipPtr intro, appearSoundEffect, rightSoundEffect, fliesSoundEffect, wrongSoundEffect, finalSoundEffect;
  std::vector<ClipPtr> roundTasks, roundCompliments;

 private:
  void ShowSample();
  void HideSample();
  Tween JumpIntoFrame(Ref<SceneObject> item);
  void ShowAllFound();
  std::size_t _round = 0;
  Ref<SceneObject> _itemToFind;  // the sample in the frame
  Ref<Sprite> paper;             // under it: it hides what has been found before
};

}  // namespace friendsday::game1
