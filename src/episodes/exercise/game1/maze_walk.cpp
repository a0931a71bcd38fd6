#include "episodes/exercise/game1/maze_walk.h"

#include "engine/base/log.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace exercise::game1 {

static const Registered<ExerciseCellState> kCellState("exercise.game1/ExerciseCellState");
static const Registered<ExerciseGame1HintController> kHintController("exercise.game1/ExerciseGame1HintController");
static const Registered<ExerciseGame1TabletSize> kTabletSize("exercise.game1/ExerciseGame1TabletSize");
static const Registered<ExerciseGame1NavAgent> kNavAgent("exercise.game1/ExerciseGame1NavAgent");
static const Registered<ExerciseGame1> kGame("exercise.game1/ExerciseGame1");

void ExerciseGame1::Fields(FieldList& f) {
  MazeGame::Fields(f);
  f("_walkableCollider", _walkableCollider)("_recentTouchOnlyInput", _recentTouchOnlyInput);
  f("enter", enter)("exit", exit)("rigs", rigs)("intro", intro)("task", task)("outro", outro);
}

void ExerciseGame1::StartGame() {
  DrawOnCell();
  OpenInitAndFinalDoors();
  const Vec2 first = EnterCell()->Object().Position().XY(), last = ExitCell()->Object().Position().XY();
  enter->SetPosition(first - Vec2{enter->Get<Sprite>()->Size().x / 2, 0});
  exit->SetPosition(last + Vec2{exit->Get<Sprite>()->Size().x / 2, 0});
  target->SetPosition(last + Vec2{cellSize.x / 2, 0});
  rigs->SetPosition(first - Vec2{0.75f * cellSize.x, 0});
  _navAgent->onArrived.Add(this, &ExerciseGame1::OnFinalTargetReached);
}

Task<> ExerciseGame1::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  InitializeNavMesh();
  Run(EnteringAnimation());
  co_await SayInTurn({intro, task}, [this] { return !hasGameEnd; });
  idle.isOn = true;
}

Routine ExerciseGame1::EnteringAnimation() {
  _navAgent->StartMoveAnimation();
  MoveTo(rigs, EnterCell()->Object().Position(), 1).Ease(Ease::Linear);
  co_await Seconds(1);
  _navAgent->StartIdleAnimation(false);
  hasGameStarted = true;
}

void ExerciseGame1::OnUpdate() {
  if (!hasGameStarted || hasGameEnd) return;
  if (_recentTouchOnlyInput->MostRecentTouchActive()) {
    const Touch touch = _recentTouchOnlyInput->MostRecentTouch();
    if (!_walkableCollider->Contains(Camera::Main()->ToWorld(touch.place))) {
      _navAgent->StopMoveToPoint();
      if (touch.phase != TouchPhase::Stationary) Log("POINT IS NOT IN WALKABLE AREA");
      return;
    }
    Steer(touch);
  }
  if (idle.IsDue()) Run(ShowHint());
}

Task<> ExerciseGame1::OnFinalTargetReached() {
  co_await RunToTarget(ExitCell()->Object().Position().XY());
  co_await PlayVoiceOver(outro);
  EndGame();
}

// ---- the three friends

void ExerciseGame1NavAgent::Fields(FieldList& f) {
  MazeWalker::Fields(f);
  f("rigZaf", rigZaf);
}

void ExerciseGame1NavAgent::OnStart() {
  MazeWalker::OnStart();
  rigZaf->Play(1, "idle", kLoop);
}

void ExerciseGame1NavAgent::StartHappyAnimation() {
  MazeWalker::StartHappyAnimation();
  rigZaf->Play(1, happyAnimation, kLoop);
}

}  // namespace exercise::game1
