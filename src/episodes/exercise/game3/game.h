// A theatre comes to life: along the paths that the child traces, the curtains part, trees and clouds come in, a castle
// rises and the lights come down.
#pragma once

#include <vector>

#include "engine/screen/canvas_items.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"

namespace exercise::game3 {
using namespace minigame;

// Each part of the scenery has two children: its path, which is switched off until its round, and its picture, which
// bears the part's own name.
class ExerciseGame3 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  int currentRound = 0;  // paths that are done

 private:
  struct Moving {
    Ref<SceneObject> part;
    Vec2 way;  // of its picture, in half screen heights
  };
  Task<> NextRound(ClipPtr intro, std::vector<Moving> parts);
  Task<> Trace(std::vector<Moving> parts);
  void OnProgress(const Moving& moving, float progress, float diffProgress);
  Task<int> Compliment();
  Task<> EnterStage();

  Ref<SceneObject> rightCurtain, leftCurtain, rightTree, leftTree, rightCloud, leftCloud, castle, lights;
  ClipPtr task, round_1_intro, round_2_intro, round_3_intro, round_4_intro, round_5_intro;
  std::vector<ClipPtr> compliments;
  Ref<Image> darkLayer;
  Ref<Actor> hero;
};

}  // namespace exercise::game3
