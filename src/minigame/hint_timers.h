// Show the hint hand when a child has done nothing for a while, and again and again until something happens:
//
//   void BeadGame::NextRound() { hint->ChooseToShowDragHint(bead, thread); }
//   void BeadGame::OnDrag(Pointer&) { hint->ResetHint(); }      // the child is busy
//
// The timers know nothing of fingers: the game tells them.
#pragma once

#include <vector>

#include "engine/scene/scene.h"
#include "minigame/draggable_element.h"
#include "minigame/idle_clock.h"

namespace minigame {

enum class HintType { Tap, Drag, Path };

class HintManager : public Component {
 public:
  void Fields(FieldList& f) override { f("time", idle.period); }
  void OnUpdate() override;

  // Each of these chooses what to show, and starts to count.
  void ChooseToShowTapHint(Ref<SceneObject> objectToTap);  // where it is now; none: no hint
  void ChooseToShowDragHint(Ref<SceneObject> fromPosition, Ref<SceneObject> toPosition);  // where they will be then
  // One of those that are not in their place yet, and one of its slots. Of the elements none may be in a hand.
  void ChooseToShowDragHint(const std::vector<Ref<CommonDragAndDropSystem::CommonDraggableElement>>& draggableElements);
  void ChooseToShowDragHint(const std::vector<Ref<SceneObject>>& draggableElements);
  void ShowPathDragHint(Vec3 fromPosition, Vec3 toPosition);

  void ResetHint();  // hides the hand and counts from the beginning
  void StopHint();
  void HideHint();  // the hand only: it comes back when it is time

  IdleClock idle;

 private:
  void Begin(HintType type);
  void ChooseAmong(const std::vector<Ref<CommonDragAndDropSystem::CommonDraggableElement>>& elements);
  HintType hintType_ = HintType::Drag;
  Vec3 toTap_, fromPosition_, toPosition_;
  Ref<SceneObject> from_, to_;
};

// Taps at one point, or at two in turn.
class TapHint : public Component {
 public:
  using Points = std::vector<Vec3>;
  void Fields(FieldList& f) override { f("time", idle.period); }
  void OnUpdate() override;

  // The list stays the game's: what it changes later is seen. Only the first two points count.
  void UpdateTapPositions(std::shared_ptr<const Points> positionsToTap);
  void UpdateTapPositions(Vec3 tapPosition);
  void StopHint();

  IdleClock idle;

 private:
  std::shared_ptr<const Points> positionsToTap_;
};

}  // namespace minigame
