/*
 * Switches an item between three depths as its drag goes on. The hold sets the drag depth, the
 * handler's report of a wrong slot or of empty space sets the return depth, and the end of the way
 * back sets the default one. The base class decides when; its two subclasses write the depth, one
 * into the position's z and the other into the sprite's order.
 */
#include "minigame/dragsystem/drag_depth.h"

#include "toolkit/utils/extensions.h"

namespace minigame::DragSystem {

static const Registered<DragDepth_PositionZ> kPositionZ("minigame/DragDepth_PositionZ");
static const Registered<DragDepth_SortingOrder> kSortingOrder("minigame/DragDepth_SortingOrder");

void DragDepth::OnStart() {
  dragHandler_ = Object().Get<DefaultDragHandler>();
  dragHandler_->DraggableItem->OnDragHold.Add(this, &DragDepth::SetDepth_Drag);
  dragHandler_->OnSetInWrongSlot.Add(this, &DragDepth::SetInWrongSlotHandler);
  dragHandler_->OnSetOnEmptySpace.Add(this, &DragDepth::SetEmptySpaceHandler);
}

Task<> DragDepth::SetNormalDepthWhenReturnCompleted() {
  SetDepth_Return();
  const auto back = dragHandler_->ReturnToBackCompletionSource;
  // With no source there is nothing to wait for, and the default depth comes at once. If the wait
  // yields true, a new hold has set its own depth, which must stay.
  const bool takenAgain = back && co_await back->OrCancelled();
  if (!takenAgain) SetDepth_Default();
}

void DragDepth_PositionZ::Fields(FieldList& f) {
  f("positionZ_default", positionZ_default)("positionZ_return", positionZ_return)("positionZ_drag", positionZ_drag);
}
void DragDepth_PositionZ::Set(float depth) {
  Object().SetPosition(toolkit::Extensions::WithZ(Object().Position(), depth));
}

void DragDepth_SortingOrder::Fields(FieldList& f) {
  f("spriteRenderer", spriteRenderer)("sortingOrder_default", sortingOrder_default);
  f("sortingOrder_return", sortingOrder_return)("sortingOrder_drag", sortingOrder_drag);
}

}  // namespace minigame::DragSystem
