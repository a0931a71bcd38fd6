// Pexo and Tulma run through a maze to Zaf. The child leads them with a finger; when they stand for a while, stars show
// the way.
#pragma once

#include "engine/physics/colliders.h"
#include "minigame/input/recent_touch_only_input.h"
#include "minigame/kit/maze.h"

namespace exercise::game1 {
using namespace minigame;

using ExerciseCellState = MazeCell;
using ExerciseGame1HintController = RouteHint;
using ExerciseGame1TabletSize = TabletSize;

class ExerciseGame1NavAgent : public MazeWalker {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  void StartHappyAnimation() override;  // Zaf, too

  Ref<Actor> rigZaf;  // waits behind the way out
};

class ExerciseGame1 : public MazeGame {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void OnUpdate() override;

  Routine EnteringAnimation() override;
  Task<> OnFinalTargetReached();

  Ref<BoxCollider> _walkableCollider;  // a finger outside leads nobody
  Ref<RecentTouchOnlyInput> _recentTouchOnlyInput;
  Ref<SceneObject> enter, exit, rigs;
  ClipPtr intro, task, outro;
};

}  // namespace exercise::game1
