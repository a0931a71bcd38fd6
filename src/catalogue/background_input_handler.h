// The ground of a menu row, between and behind its cards. A drag that starts there moves the row sideways or the whole
// page up and down, whichever way it goes at first. Cards do the same with drags that start on them.
#pragma once

#include "engine/controls.h"

namespace catalogue {

class BackgroundInputHandler : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("dragDelay", dragDelay); }
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnDragReady(engine::Pointer& pointer) override;
  void OnBeginDrag(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnEndDrag(engine::Pointer& pointer) override;

  engine::Ref<engine::ScrollView> verticalScrollRect, horizontalScrollRect;  // the page's and the row's

 private:
  bool HasScrollViews() const { return verticalScrollRect && horizontalScrollRect; }
  engine::Task<> DetermineScrollDirection();

  float dragDelay = 0.01f;  // seconds after which the way of a drag is clear
  int finger_ = -1;         // the one that drags; others change nothing
  engine::Vec2 pressPosition_, initialDragPosition, currentDragPosition;  // in pixels
  engine::Vec2 initialContentPosition;                                    // of the row's content
  bool isScrollingHorizontally = false, isScrollingVertically = false;    // neither: not decided yet
};

}  // namespace catalogue
