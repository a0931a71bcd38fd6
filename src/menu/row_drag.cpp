#include "menu/row_drag.h"

#include <algorithm>
#include <cmath>

#include "engine/screen/input.h"

namespace menu {

using namespace engine;

static bool IsDown(int finger) {
  return std::ranges::find(Input::Now().Touches(), finger, &Touch::id) != Input::Now().Touches().end();
}

void RowDrag::OnDragReady(Pointer& pointer) {  // a finger stops what glides
  if (!HasScrollViews()) return;
  verticalScrollRect->OnDragReady(pointer);
  horizontalScrollRect->OnDragReady(pointer);
}

void RowDrag::OnBeginDrag(Pointer& pointer) {
  if (!HasScrollViews() || (finger_ >= 0 && finger_ != pointer.id && IsDown(finger_))) return;
  finger_ = pointer.id;
  pressPosition_ = pointer.pressPlace;
  initialDragPosition = currentDragPosition = pointer.place;
  isScrollingHorizontally = isScrollingVertically = false;
  for (const Ref<ScrollView>& view : {verticalScrollRect, horizontalScrollRect}) {
    view->SetOn(true);  // the end of the last drag may never have come
    view->OnBeginDrag(pointer);
  }
  BeginRowDrag();
  DetermineScrollDirection();
}

Task<> RowDrag::DetermineScrollDirection() {
  co_await Milliseconds(dragDelay * 1000);
  if (finger_ < 0 || !HasScrollViews() || isScrollingHorizontally || isScrollingVertically) co_return;
  Vec2 way = currentDragPosition - initialDragPosition;
  if (way == Vec2{}) way = initialDragPosition - pressPosition_;  // a slow finger: what made it a drag decides
  isScrollingHorizontally = std::fabs(way.x) > std::fabs(way.y);
  isScrollingVertically = !isScrollingHorizontally;
  (isScrollingHorizontally ? verticalScrollRect : horizontalScrollRect)->SetOn(false);
}

void RowDrag::OnDrag(Pointer& pointer) {
  if (!HasScrollViews() || pointer.id != finger_) return;
  currentDragPosition = pointer.place;
  if (isScrollingHorizontally) DragRow(pointer);
  if (isScrollingVertically) verticalScrollRect->OnDrag(pointer);
}

void RowDrag::OnEndDrag(Pointer& pointer) {
  if (pointer.id != finger_) return;
  finger_ = -1;
  isScrollingHorizontally = isScrollingVertically = false;
  if (!HasScrollViews()) return;
  for (const Ref<ScrollView>& view : {verticalScrollRect, horizontalScrollRect}) {
    view->OnEndDrag(pointer);
    view->SetOn(true);
  }
}

}  // namespace menu
