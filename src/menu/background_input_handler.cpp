#include "menu/background_input_handler.h"

#include "delivery/episode_bundle_download_service.h"

namespace menu {

using namespace engine;

static const Registered<BackgroundInputHandler> kBackgroundInputHandler("menu/BackgroundInputHandler");

void BackgroundInputHandler::OnPointerDown(Pointer&) {
  if (const auto downloads = *delivery::EpisodeBundleDownloadService::Instance) downloads->DisableSceneLaunch();
}

void BackgroundInputHandler::BeginRowDrag() {
  initialContentPosition = horizontalScrollRect->content->Object().LocalPosition().XY();
}

void BackgroundInputHandler::DragRow(Pointer&) {
  const float way = currentDragPosition.x - initialDragPosition.x;
  horizontalScrollRect->content->Object().SetLocalPosition(initialContentPosition + Vec2{way, 0});
}

}  // namespace menu
