// One finger at a time plays: the one that came last has the focus. It loses it to the next one that comes, never by
// being lifted. Both stand on the object of the scene's event system, see recent_touch_only_input_module.h.
#pragma once

#include <vector>

#include "engine/screen/input.h"

namespace minigame {
using namespace engine;

class RecentTouchOnlyInput : public Component {
 public:
  void Fields(FieldList& f) override { f("cancelTouchIfNextInteractable", cancelTouchIfNextInteractable); }

  virtual void ProcessTouches();  // gives the focus to the finger that came in this frame

  // The finger that has the focus, as it is now; an empty touch when it was lifted.
  Touch MostRecentTouch() const { return GetTouchByFingerId(mostRecentTouchFingerId_); }
  bool MostRecentTouchActive() const;
  static Touch GetTouchByFingerId(int fingerId);

  void TouchCancel(const Touch& touch);  // this one takes the focus
  static bool IsTouchOnRaycast(const Touch& touch) { return IsOverInterface(touch.place); }
  Event<Touch> OnTouchCancel;  // who had the focus until now; an empty touch when nobody had it or it was lifted

  bool cancelTouchIfNextInteractable = false;  // only a finger on something touchable takes the focus

 protected:
  int mostRecentTouchFingerId_ = -1;
};

// There are places where a finger takes nothing out of another one's hand, such as those where a piece is about to be put.
class RecentTouchWithExceptions : public RecentTouchOnlyInput {
 public:
  using Colliders = std::vector<Ref<Collider>>;
  void ProcessTouches() override;
  void UpdateExceptionList(std::shared_ptr<const Colliders> collider2Ds) {
    exceptionColliders_ = std::move(collider2Ds);
  }
  bool IsTouchOnException(const Touch& touch) const;

 private:
  std::shared_ptr<const Colliders> exceptionColliders_ = std::make_shared<Colliders>();
};

}  // namespace minigame
