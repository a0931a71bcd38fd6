// What becomes of an item of the drag system when it is let go: into a slot, or a shake and back to where it came from.
// A game derives from it to say which slot fits, and overrides what it wants to be different:
//
//   struct Shape : DefaultDragHandler {
//     bool IsCanSetInSlot(Ref<BaseSlot> slot) override { return DefaultDragHandler::IsCanSetInSlot(slot) && ...; }
//
// In a slot:       started, the slot gets it, released; it turns, flies and is squashed; done.
// In a wrong one:  wrong slot, the slot hears of it, it shakes, released; it flies back.
// On nothing:      empty space, released; it flies back.
// Snapped in:      as in a slot, but nobody hears of a release.
#pragma once

#include <optional>

#include "engine/scene/tasks.h"
#include "minigame/dragsystem/draggable_item.h"

namespace minigame::DragSystem {

enum class SlotCheckingType {
  None,       // no slot ever takes it
  OnMove,     // it snaps in when it comes near
  OnRelease,  // the first slot under its centre decides when it is let go
};

class DefaultDragHandler : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;

  SlotCheckingType slotCheckingType = SlotCheckingType::OnRelease;
  float slotCheckRadius = 0.4f;  // how near it has to come to snap in
  bool isPlayDragHoldTween = false;
  bool isApplySlotRotation = true, isApplySlotScale = true;
  bool isApplySlotParametersOnHold = true;  // as TargetSlot has them, while it is held
  bool isEnableApplySlotEndTween = true;
  bool alwaysPlayWrongTween = false;  // also when the slot is taken

  Ref<minigame::DragSystem::DraggableItem> DraggableItem;
  Ref<BaseSlot> Slot;  // the one it lies in, for good
  Ref<BaseSlot> TargetSlot;
  std::optional<Completion<>> ReturnToBackCompletionSource;  // there while it shakes and flies back

  // Each pair is told together.
  Event<Ref<BaseSlot>> OnSetInSlotStarted, OnSetInSlotDone, OnSetInWrongSlot;
  Event<Ref<DefaultDragHandler>, Ref<BaseSlot>> OnSetItemInSlotStarted, OnSetItemInSlotDone, OnSetItemInWrongSlot;
  Event<> OnSetOnEmptySpace;
  Event<Ref<DefaultDragHandler>> OnSetItemOnEmptySpace;

  virtual Task<> OnHoverOverItemsNonAllocHandler(Colliders colliders);  // snaps in
  virtual Task<> OnPutOnItemsNonAllocHandler(Colliders colliders);      // decides where it goes
  virtual Task<> PlayWrongTween(bool dragActiveAfterTween);
  virtual Task<> SetInSlot(Ref<BaseSlot> slot);
  virtual Task<> ApplySlotEndTween();
  virtual Task<> ApplySlotPosition(Ref<BaseSlot> slot);
  virtual Task<> ApplySlotRotationAndScale(Ref<BaseSlot> slot, CancelToken token);
  virtual bool IsCanSetInSlot(Ref<BaseSlot> slot);  // which slot fits. The base takes any, once
  virtual Task<> ReturnToInitialTransformParameters();
  virtual Task<> PlaySound_Return(CancelToken token);
  virtual Task<> DragHoldHandler();
  virtual Task<> PlayDragHoldTween(CancelToken token);
  virtual void DragReleaseHandler() {}

 protected:
  const DefaultDragHandlerSettings& HandlerSettings() const;

 private:
  void EndHold();
  CancelSource hold_, return_;
};

}  // namespace minigame::DragSystem

namespace engine {
template <>
struct EnumNames<minigame::DragSystem::SlotCheckingType> {
  static constexpr const char* kNames[] = {"None", "OnMove", "OnRelease"};
};
}  // namespace engine
