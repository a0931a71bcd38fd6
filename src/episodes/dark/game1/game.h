// The light has gone out. Friends stand in the dark, and each who is tapped is glad; so the room grows brighter.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"

namespace dark::game1 {
using namespace minigame;

// Stands above the friends. Each has a first child at which the hand presses.
class DarkGame1 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  bool IsRight(Ref<SceneObject>) override { return true; }
  void Right(Ref<SceneObject> thing) override;

  std::vector<Ref<Actor>> _roundOneRigs, _roundTwoRigs, _roundThreeRigs;
  Ref<SceneObject> _case;                            // comes after the first round
  std::vector<Ref<SceneObject>> _roundTwoObjects;    // go after the first round
  std::vector<Ref<SceneObject>> _roundThreeObjects;  // go after the second
  Ref<SceneObject> _progressBar;
  Ref<Sprite> _fade;
  ClipPtr task, compliment, progressSound, fun1, fun2, fun3;

 private:
  Task<> NextRound();
  Task<> EndRound();
  void MoveProgressBar();
  std::vector<std::vector<Ref<Actor>>> _allRigs;
  std::size_t _round = 0;
  int _counter = 0;  // taps
  float barStart_ = 0;
};

}  // namespace dark::game1
