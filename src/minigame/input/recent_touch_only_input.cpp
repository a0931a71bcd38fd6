/*
 * Decides which finger has the focus and announces who loses it. ProcessTouches looks for fingers
 * that came down in this frame and passes them to TouchCancel, which tells the listeners and then
 * stores the new id. Only the id is kept; the touch itself is looked up afresh in the current
 * input each time.
 */
#include "minigame/input/recent_touch_only_input.h"

#include <algorithm>

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"

namespace minigame {

static const Registered<RecentTouchOnlyInput> kInput("minigame/RecentTouchOnlyInput");
static const Registered<RecentTouchWithExceptions> kInputWithExceptions("minigame/RecentTouchWithExceptions");

void RecentTouchOnlyInput::ProcessTouches() {
  const auto touches = Input::Now().Touches();
  for (const Touch& touch : touches) {
    if (touch.phase != TouchPhase::Began) continue;
    // Without the flag the first new finger in the list takes the focus and the rest are not
    // looked at. With it, each new finger over something touchable takes it in turn, so the last
    // of them keeps it.
    if (!cancelTouchIfNextInteractable) return TouchCancel(touch);
    if (IsTouchOnRaycast(touch)) TouchCancel(touch);
  }
}

void RecentTouchOnlyInput::TouchCancel(const Touch& touch) {
  // Must come before the new id is stored, because listeners are told about the finger that had
  // the focus until now.
  OnTouchCancel(MostRecentTouch());
  mostRecentTouchFingerId_ = touch.id;
}

Touch RecentTouchOnlyInput::GetTouchByFingerId(int fingerId) {
  const auto& touches = Input::Now().Touches();
  const auto found = std::ranges::find(touches, fingerId, &Touch::id);
  return found == touches.end() ? Touch{} : *found;
}

bool RecentTouchOnlyInput::MostRecentTouchActive() const {
  const auto& touches = Input::Now().Touches();
  return std::ranges::find(touches, mostRecentTouchFingerId_, &Touch::id) != touches.end();
}

void RecentTouchWithExceptions::ProcessTouches() {
  const auto touches = Input::Now().Touches();
  for (const Touch& touch : touches)
    if (touch.phase == TouchPhase::Began && !IsTouchOnException(touch)) RecentTouchOnlyInput::ProcessTouches();
}

bool RecentTouchWithExceptions::IsTouchOnException(const Touch& touch) const {
  const auto camera = Camera::Main();
  const auto events = EventSystem::Current();
  // Exceptions count only while the finger with the focus holds something. Otherwise there is
  // nothing to protect, and a new finger gets the focus there as well.
  if (!camera || !exceptionColliders_ || !events || !events->Holds(mostRecentTouchFingerId_)) return false;
  // The colliders are in the world, the touch is on the screen.
  const Vec2 place = camera->ToWorld(touch.place);
  return std::ranges::any_of(*exceptionColliders_,
                             [&](const auto& one) { return one && one->IsWorking() && one->Contains(place); });
}

}  // namespace minigame
