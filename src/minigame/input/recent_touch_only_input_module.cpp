/*
 * Turns fingers, mouse and keys into events for the scene's objects. Process runs the steps in
 * order: wake up if needed, update what is selected, then fingers, or the mouse when there are
 * none, and last the keyboard. RecentTouchOnlyInput on the same object decides the focus; its
 * OnTouchCancel comes back to HandleTouchCancel while ProcessTouches is still running, so the old
 * finger has let go before the new one is handled. Handlers may switch this module off at any
 * step, which is why IsWorking is asked again in between.
 */
#include "minigame/input/recent_touch_only_input_module.h"

#include <algorithm>

namespace minigame {

static const Registered<RecentTouchOnlyInputModule> kModule("minigame/RecentTouchOnlyInputModule");

void RecentTouchOnlyInputModule::Fields(FieldList& f) {
  EventSystem::Fields(f);
  f("inputActionsPerSecond", inputActionsPerSecond)("repeatDelay", repeatDelay);
  f("forceModuleActive", forceModuleActive);
}

void RecentTouchOnlyInputModule::OnCreated() {
  input_ = Object().GetOrAdd<RecentTouchOnlyInput>();
  input_->OnTouchCancel.Add(this, &RecentTouchOnlyInputModule::HandleTouchCancel);
}
void RecentTouchOnlyInputModule::OnDestroyed() {
  // The input stands on the same object and may be gone before this.
  if (input_) input_->OnTouchCancel.Remove(this, &RecentTouchOnlyInputModule::HandleTouchCancel);
}
void RecentTouchOnlyInputModule::OnEnabled() {
  EventSystem::OnEnabled();
  // The mouse has a place even when nobody touches it. Only a difference from this one counts as
  // movement and wakes the module.
  lastMousePosition_ = Input::Now().PointerPlace();
}
void RecentTouchOnlyInputModule::OnDisabled() {
  DeactivateModule();
  EventSystem::OnDisabled();
}

bool RecentTouchOnlyInputModule::ShouldActivateModule() const {
  const Input& input = Input::Now();
  return forceModuleActive || input.WentDown(Key::Submit) || input.WentDown(Key::Cancel) ||
         GetRawMoveVector() != Vec2{} || input.PointerPlace() != lastMousePosition_ || input.MouseWentDown(0) ||
         !input.Touches().empty();
}
void RecentTouchOnlyInputModule::ActivateModule() {
  isActive_ = true;
  if (!Selected()) Select(firstSelected);
}
void RecentTouchOnlyInputModule::DeactivateModule() {
  isActive_ = false;
  Select(nullptr);
}

void RecentTouchOnlyInputModule::Process() {
  if (!isActive_) {
    if (!ShouldActivateModule()) return;
    ActivateModule();
  }
  // When the selected object takes the update itself, the keys are its own, and no move, submit or
  // cancel is sent in this frame.
  const bool used = SendUpdateEventToSelectedObject();
  if (!ProcessTouchEvents() && Input::Now().HasMouse()) ProcessMouse();
  if (IsWorking() && !used && !SendMoveEventToSelectedObject()) SendSubmitEventToSelectedObject();
}

bool RecentTouchOnlyInputModule::ProcessTouchEvents() {
  // A copy, because ignored touches are removed from it below.
  auto touches = Input::Now().Touches();
  if (touches.empty()) return false;
  input_->ProcessTouches();
  std::erase_if(touches, [&](const Touch& touch) { return IsIgnored(touch); });
  // Still true when all fingers are ignored: they are on the screen, so the mouse stays out of it.
  if (touches.empty() || !IsWorking()) return true;

  const auto recent = std::ranges::find(touches, input_->MostRecentTouch());
  // The finger with the focus may be lifted or ignored. Then the first one left plays, though it
  // does not get the focus by that.
  const Touch chosen = recent == touches.end() ? touches.front() : *recent;
  TakeAwayFromAllBut(chosen.id);  // a finger that plays without the focus loses what it holds, too
  if (!IsWorking()) return true;
  ProcessTouch(chosen);
  // Only after the chosen finger was processed, so that its own release is still delivered before
  // it is forgotten.
  for (const Touch& touch : touches)
    if (touch.phase >= TouchPhase::Ended) Forget(touch.id);
  return true;
}

void RecentTouchOnlyInputModule::HandleTouchCancel(Touch cancelledTouch) {
  if (cancelledTouch == Touch{}) return;  // nobody had the focus, or that finger has let go already
  TakeAway(PointerOf(cancelledTouch.id, cancelledTouch.place, cancelledTouch.phase != TouchPhase::Cancelled).pointer);
}

// ---- the keyboard

bool RecentTouchOnlyInputModule::SendToSelected(Hook hook, Vec2 direction) {
  const auto selected = Selected();
  if (!selected) return false;
  Pointer nobody;
  nobody.moved = direction;
  // Found out before the event is sent, because the handler may change the scene. It counts as
  // used only when the selected object itself handles it, not another one on its behalf.
  const bool used = WhoHandles(hook, selected) == selected;
  TellOne(hook, selected, nobody);
  return used;
}

bool RecentTouchOnlyInputModule::SendUpdateEventToSelectedObject() { return SendToSelected(Hook::UpdateSelected); }

Vec2 RecentTouchOnlyInputModule::GetRawMoveVector() const {
  const Input& input = Input::Now();
  // Each direction gives -1, 0 or 1, and opposite keys held together cancel out: 1 - 1 = 0.
  const auto along = [&](Key back, Key forth) { return static_cast<float>(input.IsDown(forth) - input.IsDown(back)); };
  return {along(Key::Left, Key::Right), along(Key::Down, Key::Up)};
}

Ref<SceneObject> RecentTouchOnlyInputModule::GetCurrentFocusedSceneObject() const {
  const auto under = Raycast(Input::Now().PointerPlace());
  return under.empty() ? nullptr : under.front();
}

bool RecentTouchOnlyInputModule::SendMoveEventToSelectedObject() {
  const Vec2 movement = GetRawMoveVector();
  if (movement == Vec2{}) {
    // Letting go ends the series, so the next press is a first one again and does not wait for
    // repeatDelay.
    consecutiveMoveCount_ = 0;
    return false;
  }
  const double now = World::Now().UnscaledTime();
  // The product of the two directions is positive when they roughly agree. Right (1, 0) followed
  // by right and up (1, 1) gives 1 and goes on; followed by up (0, 1) it gives 0 and starts a new
  // series.
  const bool goesOn = consecutiveMoveCount_ > 0 && movement.x * lastMoveVector_.x + movement.y * lastMoveVector_.y > 0;
  // With the defaults, a key held from second 10 moves at once, again just after 10.5, and from
  // then on about every 0.1 seconds. Unscaled time keeps this pace when the game's time is slowed.
  const float pause = goesOn && consecutiveMoveCount_ == 1 ? repeatDelay : 1 / inputActionsPerSecond;
  if (now <= prevActionTime_ + pause) return false;

  consecutiveMoveCount_ = goesOn ? consecutiveMoveCount_ + 1 : 1;
  prevActionTime_ = now;
  lastMoveVector_ = movement;
  // Sideways wins on a diagonal: (1, 1) is sent as (1, 0).
  return SendToSelected(Hook::Move, movement.x != 0 ? Vec2{movement.x, 0} : movement);  // one way at a time
}

bool RecentTouchOnlyInputModule::SendSubmitEventToSelectedObject() {
  bool used = false;
  if (Input::Now().WentDown(Key::Submit)) used = SendToSelected(Hook::Submit);
  // The call stands before the `||`, so cancel is sent even when submit was already used in the
  // same frame.
  if (Input::Now().WentDown(Key::Cancel)) used = SendToSelected(Hook::Cancel) || used;
  return used;
}

}  // namespace minigame
