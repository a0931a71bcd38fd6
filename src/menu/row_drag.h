// Drags that start in a row of the menu, on a card or between the cards. They move the row sideways or the whole page
// up and down, whichever way they go at first. One finger drags; others wait until it is up.
#pragma once

#include "engine/scene/tasks.h"
#include "engine/screen/controls.h"

namespace menu {

class RowDrag : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("dragDelay", dragDelay); }
  void OnDragReady(engine::Pointer& pointer) override;
  void OnBeginDrag(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnEndDrag(engine::Pointer& pointer) override;

  engine::Ref<engine::ScrollView> verticalScrollRect, horizontalScrollRect;  // the page's and the row's

 protected:
  virtual void BeginRowDrag() {}
  virtual void DragRow(engine::Pointer& pointer) { horizontalScrollRect->OnDrag(pointer); }

  engine::Vec2 initialDragPosition, currentDragPosition;  // in pixels

 private:
  bool HasScrollViews() const { return verticalScrollRect && horizontalScrollRect; }
  engine::Task<> DetermineScrollDirection();

  float dragDelay = 0.01f;  // seconds after which the way of a drag is clear
  int finger_ = -1;         // the one that drags
  engine::Vec2 pressPosition_;
  bool isScrollingHorizontally = false, isScrollingVertically = false;  // neither: not decided yet
};

}  // namespace menu
