/*
 * Shares one finger's drag between two scroll views, the page's and the row's. Both are told of
 * the drag at its start; after a short wait one direction wins and the other view is switched off
 * until the finger lifts. The first finger owns the drag, and finger_ is -1 while there is none.
 */
#include "catalogue/background_input_handler.h"

#include <cmath>

#include "delivery/episode_bundle_download_service.h"

namespace catalogue {

using namespace engine;

static const Registered<BackgroundInputHandler> kBackgroundInputHandler("catalogue/BackgroundInputHandler");

void BackgroundInputHandler::OnPointerDown(Pointer&) {
  if (const auto downloads = *delivery::EpisodeBundleDownloadService::Instance) downloads->DisableSceneLaunch();
}

void BackgroundInputHandler::OnDragReady(Pointer& pointer) {  // a finger stops what glides
  if (!HasScrollViews()) return;
  verticalScrollRect->OnDragReady(pointer);
  horizontalScrollRect->OnDragReady(pointer);
}

void BackgroundInputHandler::OnBeginDrag(Pointer& pointer) {
  if (!HasScrollViews() || finger_ >= 0) return;
  finger_ = pointer.id;
  pressPosition_ = pointer.pressPlace;
  initialDragPosition = currentDragPosition = pointer.place;
  initialContentPosition = horizontalScrollRect->content->Object().LocalPosition().XY();
  isScrollingHorizontally = isScrollingVertically = false;
  // Both views begin the drag, as the direction isn't known yet.
  verticalScrollRect->OnBeginDrag(pointer);
  horizontalScrollRect->OnBeginDrag(pointer);
  DetermineScrollDirection();
}

// The wait is 10 ms with the default delay. The drag may have ended meanwhile, hence the check
// after it. A way of (6, -2) scrolls sideways; equal parts, such as (4, 4), go to the page.
Task<> BackgroundInputHandler::DetermineScrollDirection() {
  co_await Milliseconds(dragDelay * 1000);
  if (finger_ < 0 || !HasScrollViews() || isScrollingHorizontally || isScrollingVertically) co_return;
  Vec2 way = currentDragPosition - initialDragPosition;
  if (way == Vec2{}) way = initialDragPosition - pressPosition_;  // a slow finger: what made it a drag decides
  isScrollingHorizontally = std::fabs(way.x) > std::fabs(way.y);
  isScrollingVertically = !isScrollingHorizontally;
  (isScrollingHorizontally ? verticalScrollRect : horizontalScrollRect)->SetOn(false);
}

// Until the direction is decided, a move is only noted, for DetermineScrollDirection to measure.
void BackgroundInputHandler::OnDrag(Pointer& pointer) {
  if (!HasScrollViews() || pointer.id != finger_) return;
  currentDragPosition = pointer.place;
  // The offset is counted from the start of the drag, not from the last move, so no error adds up;
  // the height stays as it was.
  if (isScrollingHorizontally)
    horizontalScrollRect->content->Object().SetLocalPosition(
        initialContentPosition + Vec2{currentDragPosition.x - initialDragPosition.x, 0});
  if (isScrollingVertically) verticalScrollRect->OnDrag(pointer);
}

void BackgroundInputHandler::OnEndDrag(Pointer& pointer) {
  if (pointer.id != finger_) return;
  // Cleared before the views are checked, so that a drag can begin again even if they are gone.
  finger_ = -1;
  isScrollingHorizontally = isScrollingVertically = false;
  if (!HasScrollViews()) return;
  // Both are switched on, whichever of them had lost.
  for (const Ref<ScrollView>& view : {verticalScrollRect, horizontalScrollRect}) {
    view->OnEndDrag(pointer);
    view->SetOn(true);
  }
}

}  // namespace catalogue
