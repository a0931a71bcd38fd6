// The finger that came last, for what follows it all over the screen:
//
//   void JarMover::OnUpdate() {
//     if (const auto touch = finger.Look()) catcher.SlideTo(touch->place, this, Object(), _jar);
//   }
//
// Only a finger that comes down in the game leads: none on a button in the corner or on a pop-up. Some games have a rule
// of their own: LatestFinger finger{OverButtons::Rests};
#pragma once

#include <algorithm>
#include <functional>
#include <optional>

#include "engine/screen/input.h"

namespace minigame {
using namespace engine;

enum class OverButtons {
  NeverLeads,  // who comes down there
  IsUnseen,    // while it is there. Wherever it came down, it leads as soon as it is beside them
  Rests        // the same, but it leads to where it comes down, and holds that place while it is over a button later
};

class LatestFinger {
 public:
  explicit LatestFinger(OverButtons rule = OverButtons::NeverLeads) : rule_(rule) {}

  // Once a frame. The finger as it is now, a last time when it is lifted; none: nobody leads. `mayLead` can refuse one
  // that comes down.
  std::optional<Touch> Look(const std::function<bool(const Touch&)>& mayLead = {}) {
    const auto touches = Input::Now().Touches();
    for (const Touch& touch : touches) {
      if (touch.phase != TouchPhase::Began) continue;
      const bool mayCome = rule_ != OverButtons::NeverLeads || !IsOverInterface(touch.place);
      if (mayCome && (!mayLead || mayLead(touch))) id_ = touch.id;
      else if (id_ == touch.id) id_ = -1;  // another finger of the same number
    }
    const auto mine = std::ranges::find(touches, id_, &Touch::id);
    if (mine == touches.end() || IsLifted(*mine)) id_ = -1;
    if (mine == touches.end()) return std::nullopt;
    Touch touch = *mine;
    if (rule_ != OverButtons::NeverLeads && !IsLifted(touch) && IsOverInterface(touch.place)) {
      if (rule_ == OverButtons::IsUnseen) return std::nullopt;
      if (touch.phase != TouchPhase::Began) touch.place = place_;
    }
    place_ = touch.place;
    return touch;
  }
  bool IsDown() const { return id_ != -1; }
  static bool IsLifted(const Touch& touch) { return touch.phase >= TouchPhase::Ended; }

 private:
  OverButtons rule_;
  int id_ = -1;
  Vec2 place_;  // the last one that counted
};

}  // namespace minigame
