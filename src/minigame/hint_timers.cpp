/*
 * Decides when the hint hand appears and what it shows. HintManager remembers one choice, a tap, a
 * drag or a path, and TapHint a list of points; both ask their IdleClock in each update and call
 * HintController when it is due. The clock winds itself up again then, so the same hint returns
 * after each period until it is stopped or replaced. Choosing a hint starts the clock, and
 * StopHint hides the hand and turns the clock off.
 */
#include "minigame/hint_timers.h"

#include <algorithm>

#include "engine/base/log.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"

namespace minigame {
using CommonDragAndDropSystem::CommonDraggableElement;
namespace {
const Registered<HintManager> kHintManager("minigame/HintManager");
const Registered<TapHint> kTapHint("minigame/TapHint");
constexpr float kShowHideSeconds = 0.35f, kMoveSeconds = 1.5f;
}  // namespace

void HintManager::OnUpdate() {
  // Asking is also what makes the clock count, so this has to come first and once per update.
  if (!idle.IsDue()) return;
  switch (hintType_) {
    case HintType::Tap: return HintController::ShowHintInOnePoinWitoutMoving(toTap_);
    case HintType::Path: return HintController::ShowHint(fromPosition_, toPosition_, kShowHideSeconds, kMoveSeconds);
    case HintType::Drag:
      if (from_ && to_) HintController::ShowHint(from_, to_, kShowHideSeconds, kMoveSeconds);  // else they are gone
  }
}

void HintManager::ChooseToShowTapHint(Ref<SceneObject> objectToTap) {
  if (!objectToTap) return StopHint();
  // The place is copied, so the hint stays valid when the object moves or goes away. A drag hint
  // keeps the objects instead and reads their places when it is shown.
  toTap_ = objectToTap->Position();
  Begin(HintType::Tap);
}

void HintManager::ChooseToShowDragHint(Ref<SceneObject> fromPosition, Ref<SceneObject> toPosition) {
  from_ = fromPosition;
  to_ = toPosition;
  Begin(HintType::Drag);
}

void HintManager::ChooseToShowDragHint(const std::vector<Ref<CommonDraggableElement>>& draggableElements) {
  // One element in a hand is enough to stop the hint, even if others are still waiting for their
  // slots.
  if (std::ranges::any_of(draggableElements, [](const auto& element) { return element && element->IsDragged(); })) {
    Log("STOPPED BECAUSE AT LEAST ONE ITEM IS DRAGGING");
    return StopHint();
  }
  ChooseAmong(draggableElements);
}

void HintManager::ChooseToShowDragHint(const std::vector<Ref<SceneObject>>& draggableElements) {
  std::vector<Ref<CommonDraggableElement>> elements;
  // An object without the component may add an empty entry, which ChooseAmong skips. Unlike the
  // list of elements, this one is not checked for dragging.
  for (const auto& object : draggableElements)
    if (object) elements.push_back(object->Get<CommonDraggableElement>());
  ChooseAmong(elements);
}

void HintManager::ChooseAmong(const std::vector<Ref<CommonDraggableElement>>& elements) {
  std::vector<Ref<CommonDraggableElement>> left;
  for (const auto& element : elements)
    if (element && !element->IsInstalled() && !element->slotObjects.empty()) left.push_back(element);
  // When everything is in its place there is nothing left to show, and the clock stops too.
  if (left.empty()) return StopHint();
  // Drawn once per choice, not per showing: the repetitions show the same element and slot until
  // the game chooses again. Both lists hold something here, so neither draw comes back empty.
  const auto element = AnyOf(left);
  ChooseToShowDragHint(element->Object(), AnyOf(element->slotObjects));
}

void HintManager::ShowPathDragHint(Vec3 fromPosition, Vec3 toPosition) {
  fromPosition_ = fromPosition;
  toPosition_ = toPosition;
  Begin(HintType::Path);
}

void HintManager::Begin(HintType type) {
  hintType_ = type;
  idle.Start();
}

void HintManager::ResetHint() {
  HideHint();
  // Restart leaves a stopped clock stopped, so calling this on every touch doesn't bring back a
  // hint that was ended.
  idle.Restart();
}
void HintManager::StopHint() {
  HideHint();
  idle.Stop();
}
void HintManager::HideHint() { HintController::HideHint(); }

void TapHint::OnUpdate() {
  // The clock is asked first: it is off until UpdateTapPositions has set the list, so the missing
  // list is not read before. With an empty list the turn passes, and the next one comes a full
  // period later.
  if (!idle.IsDue() || positionsToTap_->empty()) return;
  const Points& points = *positionsToTap_;
  if (points.size() == 1) HintController::ShowHintInOnePoinWitoutMoving(points[0]);
  else HintController::ShowHintInTwoPoinWitoutMoving(points[0], points[1]);
}

void TapHint::UpdateTapPositions(std::shared_ptr<const Points> positionsToTap) {
  positionsToTap_ = std::move(positionsToTap);
  idle.Start();
}
void TapHint::UpdateTapPositions(Vec3 tapPosition) { UpdateTapPositions(std::make_shared<Points>(1, tapPosition)); }

void TapHint::StopHint() {
  HintController::HideHint();
  idle.Stop();
}

}  // namespace minigame
