// The finger that came last, for what follows it all over the screen:
//
//   void JarMover::OnUpdate() {
//     if (const auto touch = finger.Look()) catcher.SlideTo(touch->place, this, Object(), _jar);
//   }
//
// Only a finger that comes down in the game leads: none on a button in the corner or on a pop-up.
#pragma once

#include <algorithm>
#include <functional>
#include <optional>

#include "engine/screen/input.h"

namespace minigame {
using namespace engine;

class LatestFinger {
 public:
  // Once a frame. The finger as it is now, a last time when it is lifted; none: nobody leads. `mayLead` can refuse one
  // that comes down.
  std::optional<Touch> Look(const std::function<bool(const Touch&)>& mayLead = {}) {
    const auto touches = Input::Now().Touches();
    for (const Touch& touch : touches) {
      if (touch.phase != TouchPhase::Began) continue;
      if (!IsOverInterface(touch.place) && (!mayLead || mayLead(touch))) id_ = touch.id;
      else if (id_ == touch.id) id_ = -1;  // another finger of the same number
    }
    const auto mine = std::ranges::find(touches, id_, &Touch::id);
    if (mine == touches.end() || IsLifted(*mine)) id_ = -1;
    return mine == touches.end() ? std::nullopt : std::optional(*mine);
  }
  bool IsDown() const { return id_ != -1; }
  static bool IsLifted(const Touch& touch) { return touch.phase >= TouchPhase::Ended; }

 private:
  int id_ = -1;
};

}  // namespace minigame
