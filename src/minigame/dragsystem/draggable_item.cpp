/*
 * Carries out what the input orders for a held item: it notes the grip and the starting pose,
 * moves the item with the finger and passes events to the listeners.
 */
#include "minigame/dragsystem/draggable_item.h"

#include "minigame/dragsystem/default_drag_handler.h"

namespace minigame::DragSystem {

static const Registered<DraggableItem> kItem("minigame/DraggableItem");
static const Registered<BaseSlot> kSlot("minigame/BaseSlot");

Ref<DragSystemLifetimeScope> DraggableItem::Scope() {
  if (!scope_) scope_ = DragSystemLifetimeScope::Of(Object());
  return scope_;
}

void DraggableItem::DragHoldHandler(Vec2 touchWorldPosition) {
  // Touched at (2, 3) while lying at (1.5, 3), the item gets the offset (0.5, 0), and a finger at
  // (4, 3) then puts it at (3.5, 3). A set offset of (0, 1) keeps it one unit above the finger.
  dragOffset_ = dragOffsetOnHold == Vec2{} ? touchWorldPosition - Object().Position().XY() : -dragOffsetOnHold;
  if (IsNeedSaveStartParameters()) {
    DragStartPosition = Object().Position();
    DragStartRotation = Object().Angle();
    DragStartScale = Object().WorldScale();
  }
  OnDragHold();
}

void DraggableItem::DragMoveHandler(Vec2 touchWorldPosition) {
  Object().SetPosition(touchWorldPosition - dragOffset_);
  RaycastAndSendEvents(OnHoverOverItemsNonAlloc);
  OnDragMove();
}

void DraggableItem::DragReleaseHandler(Vec2) {
  RaycastAndSendEvents(OnPutOnItemsNonAlloc);
  OnDragRelease();
}

void DraggableItem::RaycastAndSendEvents(Event<Colliders>& callback) {
  if (!callback.IsEmpty()) callback(Scope()->raycaster.OverlapPointNonAlloc(Object(), Center()));
}

void DraggableItem::ForceDragRelease(bool isInvokeReleaseHandler) {
  Scope()->input.ReleaseTouchForObject(this, isInvokeReleaseHandler);
}

// An item caught on its way back keeps its first start values; otherwise the point in mid-flight
// would become its home.
bool DraggableItem::IsNeedSaveStartParameters() const {
  const auto handler = Object().Get<DefaultDragHandler>();
  return !handler || !handler->ReturnToBackCompletionSource;
}

}  // namespace minigame::DragSystem
