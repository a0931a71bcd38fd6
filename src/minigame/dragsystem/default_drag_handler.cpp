/*
 * Turns the events of a draggable item into tasks that hold it, set it into a slot or send it
 * home. A hold cancels a flight home through return_, and a drop or a snap cancels the hold
 * through hold_, so that two movements do not pull at the same object. Once Slot is set, the base
 * check refuses every further slot. The steps are awaited one after another, and overrides can
 * replace them singly.
 */
#include "minigame/dragsystem/default_drag_handler.h"

#include <cmath>

#include "toolkit/utils/extensions.h"

namespace minigame::DragSystem {
namespace {

const Registered<DefaultDragHandler> kHandler("minigame/DefaultDragHandler");

constexpr float kMinDistanceToPlayReturnSound = 0.1f;

// A difference that nobody sees is not worth the time.
float SecondsFor(float difference, float seconds) {
  constexpr float kUnseen = 0.01f;
  // The same threshold serves degrees and scales: a turn of 0.005 degrees takes no time, one of 5
  // takes the full duration.
  return std::fabs(difference) <= kUnseen ? 0 : seconds;
}

}  // namespace

void DefaultDragHandler::Fields(FieldList& f) {
  f("slotCheckingType", slotCheckingType)("slotCheckRadius", slotCheckRadius);
  f("isPlayDragHoldTween", isPlayDragHoldTween)("isApplySlotRotation", isApplySlotRotation);
  f("isApplySlotScale", isApplySlotScale);
  f("isApplySlotParametersOnHold", isApplySlotParametersOnHold);
  f("isEnableApplySlotEndTween", isEnableApplySlotEndTween)("alwaysPlayWrongTween", alwaysPlayWrongTween);
  f("TargetSlot", TargetSlot);
}

void DefaultDragHandler::OnCreated() {
  DraggableItem = Object().Get<minigame::DragSystem::DraggableItem>();
  DraggableItem->OnDragHold.Add(this, &DefaultDragHandler::DragHoldHandler);
  DraggableItem->OnDragRelease.Add(this, &DefaultDragHandler::DragReleaseHandler);
  DraggableItem->OnPutOnItemsNonAlloc.Add(this, &DefaultDragHandler::OnPutOnItemsNonAllocHandler);
  // The type is read once here for hovering, so a later change to OnMove brings no snapping.
  // OnRelease, in contrast, is checked at each release.
  if (slotCheckingType == SlotCheckingType::OnMove)
    DraggableItem->OnHoverOverItemsNonAlloc.Add(this, &DefaultDragHandler::OnHoverOverItemsNonAllocHandler);
}

const DefaultDragHandlerSettings& DefaultDragHandler::HandlerSettings() const {
  return DraggableItem->Scope()->dragSettings->DefaultDragHandlerSettings;
}

// ---- in the hand

Task<> DefaultDragHandler::DragHoldHandler() {
  const CancelToken token = hold_.Token();
  // Wakes a return that is still flying, which then finishes its turn and scale at once. The
  // renewed source gives the next return a token that is not cancelled yet.
  return_.Cancel();
  return_.Renew();
  DraggableItem->IsDragActive = false;
  if (isApplySlotParametersOnHold && TargetSlot) co_await ApplySlotRotationAndScale(TargetSlot, token);
  if (isPlayDragHoldTween) co_await PlayDragHoldTween(token);
  // A cancelled hold comes through here as well, since OrCancelled reports the cancelling and lets
  // the task go on.
  DraggableItem->IsDragActive = true;
}

// What the hold had begun ends where it stands, before anything else goes on.
void DefaultDragHandler::EndHold() {
  hold_.Cancel();
  // Without this the next hold would start with a token that is already cancelled.
  hold_.Renew();
}

Task<> DefaultDragHandler::PlayDragHoldTween(CancelToken token) {
  const Ref<SceneObject> object = Object();
  const Vec2 scale = object->Scale(), swollen = scale * HandlerSettings().DragHoldScale;
  // A step is half the duration, but there are three of them: a duration of 0.2 gives 0.1 of
  // waiting, 0.1 of growing and 0.1 of shrinking, 0.3 in all.
  const float step = HandlerSettings().DragHoldScaleDuration / 2;
  Sequence pulse;
  pulse.Pause(step).Add(ScaleTo(object, swollen, step)).Add(ScaleTo(object, scale, step));
  co_await pulse.With(token).OrCancelled();
}

Task<> DefaultDragHandler::OnHoverOverItemsNonAllocHandler(Colliders colliders) {
  // The first slot that is near enough and fits wins, even if a later one is nearer.
  for (const auto& collider : colliders) {
    const auto slot = collider->Object().Get<BaseSlot>();
    if (!slot || Distance(slot->Point().Position().XY(), DraggableItem->Center()) > slotCheckRadius) continue;
    if (!IsCanSetInSlot(slot)) continue;
    EndHold();
    DraggableItem->ForceDragRelease(false);
    co_await SetInSlot(slot);
    co_return;
  }
}

// ---- let go

Task<> DefaultDragHandler::OnPutOnItemsNonAllocHandler(Colliders colliders) {
  EndHold();
  Ref<BaseSlot> slot;
  // Only the first slot found decides. If it does not fit, the ones after it are not tried.
  for (std::size_t i = 0; i < colliders.size() && !slot; ++i) slot = colliders[i]->Object().Get<BaseSlot>();

  if (slot && slotCheckingType == SlotCheckingType::OnRelease && IsCanSetInSlot(slot)) {
    co_await SetInSlot(slot);
    co_return;
  }
  // Made before the events, so that their listeners can already wait for the item to be home.
  // ReturnToInitialTransformParameters settles it.
  ReturnToBackCompletionSource.emplace();
  if (slot) {
    OnSetInWrongSlot(slot);
    OnSetItemInWrongSlot(this, slot);
    slot->TrySetWrongItemHandler(DraggableItem);
    // A slot that is already taken sends the item back without a shake, unless
    // alwaysPlayWrongTween asks for one.
    if (alwaysPlayWrongTween || !slot->IsHaveItemInSlot()) co_await PlayWrongTween(true);
  } else {
    OnSetOnEmptySpace();
    OnSetItemOnEmptySpace(this);
  }
  co_await ReturnToInitialTransformParameters();
}

bool DefaultDragHandler::IsCanSetInSlot(Ref<BaseSlot>) { return !Slot; }

// ---- into a slot

Task<> DefaultDragHandler::SetInSlot(Ref<BaseSlot> slot) {
  // Set before the first wait, so that IsCanSetInSlot refuses other slots while the item is still
  // flying.
  Slot = slot;
  OnSetInSlotStarted(slot);
  OnSetItemInSlotStarted(this, slot);
  DraggableItem->IsDragActive = false;  // it stays there
  slot->SetItem(DraggableItem);
  // Turning and scaling come before the move, because ApplySlotPosition measures how far the
  // item's position lies from its centre, and both can change that. The empty token keeps this
  // apart from the hold, whose cancelling does not stop it.
  co_await ApplySlotRotationAndScale(slot, {});
  co_await ApplySlotPosition(slot);
  if (isEnableApplySlotEndTween) co_await ApplySlotEndTween();
  OnSetInSlotDone(slot);
  OnSetItemInSlotDone(this, slot);
}

Task<> DefaultDragHandler::ApplySlotRotationAndScale(Ref<BaseSlot> slot, CancelToken token) {
  const DefaultDragHandlerSettings& settings = HandlerSettings();
  const Ref<SceneObject> object = Object();
  const SceneObject& point = slot->Point();
  Sequence both;
  if (isApplySlotRotation) {
    // Serves only to choose the duration. From 350 to 10 degrees the plain difference is -340, the
    // remainder 20; a difference of a full turn gives 0 and takes no time.
    const float turn = std::remainder(point.Angle() - object->Angle(), 360.0f);
    const float seconds = SecondsFor(turn, settings.ApplyRotationDuration);
    both.At(0, TurnTo(object, point.Angle(), seconds).Ease(settings.ApplyRotationEase));
  }
  if (isApplySlotScale) {
    const Vec2 scale = point.WorldScale();
    const float seconds = SecondsFor(Distance(scale, object->WorldScale()), settings.ApplyScaleDuration);
    both.At(0, ScaleTo(object, scale, seconds).Ease(settings.ApplyScaleEase, settings.ApplyScaleOvershoot));
  }
  // Both tweens start at 0, so the wait lasts as long as the longer one.
  co_await both.With(token).OrCancelled();
}

Task<> DefaultDragHandler::ApplySlotPosition(Ref<BaseSlot> slot) {
  const Vec3 point = slot->Point().Position();
  const float depth = point.z - HandlerSettings().SlotOffsetZ;
  // The centre has to land on the point, not the object's position. With the position at (2, 1)
  // and the centre at (2, 1.5) this is (0, -0.5), so for a point at (5, 5) the object flies to (5,
  // 4.5).
  const Vec2 fromCenter = Object().Position().XY() - DraggableItem->Center();
  // The depth changes at once, so the item is at its final depth for the whole flight.
  Object().SetPosition(toolkit::Extensions::WithZ(Object().Position(), depth));
  co_await MoveTo(Object(), Vec3(point.XY() + fromCenter, depth), HandlerSettings().ApplyPositionDuration)
      .Ease(HandlerSettings().ApplyPositionEase);
}

Task<> DefaultDragHandler::ApplySlotEndTween() {
  const Ref<SceneObject> object = Object();
  // The scale read here is the one it comes back to, so the scaling to the slot has to be over by
  // now.
  const Vec2 scale = object->Scale(), squashed = scale * HandlerSettings().ApplySlotEndTweenMultiplier;
  const float half = HandlerSettings().ApplySlotEndTweenDuration / 2;
  Sequence squash;
  squash.Add(ScaleTo(object, squashed, half)).Add(ScaleTo(object, scale, half));
  co_await squash;
}

// ---- back

Task<> DefaultDragHandler::PlayWrongTween(bool dragActiveAfterTween) {
  DraggableItem->IsDragActive = false;
  const float angle = HandlerSettings().WrongTweenAngle, third = HandlerSettings().WrongTweenDuration / 3;
  Sequence shake;
  // These are angles to reach, not steps to add: with 15 it goes to 15, to -15 and ends at 0. The
  // return then turns it to the angle it had when the drag began.
  for (const float aim : {angle, -angle, 0.0f}) shake.Add(TurnTo(Object(), aim, third));
  co_await shake;
  DraggableItem->IsDragActive = dragActiveAfterTween;
}

Task<> DefaultDragHandler::ReturnToInitialTransformParameters() {
  CancelToken token = return_.Token();
  token.OnCancel({this, [this] {
                    // The source is taken out before it is cancelled, so it is settled once and
                    // nobody finds a finished one in its place.
                    if (const auto source = std::exchange(ReturnToBackCompletionSource, {})) source->Cancel();
                  }});
  const DefaultDragHandlerSettings& settings = HandlerSettings();
  const float seconds = settings.ItemReturnDuration;
  const Vec3 start = DraggableItem->DragStartPosition;
  const Tween move = MoveTo(Object(), start.XY(), seconds).Ease(settings.ItemReturnPositionEase);
  const Tween turn = TurnTo(Object(), DraggableItem->DragStartRotation, seconds).Ease(settings.ItemReturnRotationEase);
  const Tween scale = ScaleTo(Object(), DraggableItem->DragStartScale, seconds).Ease(settings.ItemReturnScaleEase);
  // An item let go almost where it was taken makes no sound. The sound is not awaited and does not
  // hold up the flight.
  if (toolkit::Extensions::MagnitudeXY(Object().Position() - start) > kMinDistanceToPlayReturnSound)
    PlaySound_Return(token);

  // All three tweens last equally long, so waiting for the move is enough. When it is cancelled
  // the item stays where it is, but angle and scale jump to their starting values, so that the new
  // hold does not begin with half-turned ones.
  if (co_await move.With(token).OrCancelled()) {  // taken again on its way
    turn.Finish();
    scale.Finish();
    co_return;
  }
  if (const auto source = std::exchange(ReturnToBackCompletionSource, {})) source->Set();
}

Task<> DefaultDragHandler::PlaySound_Return(CancelToken) { co_return; }

}  // namespace minigame::DragSystem
