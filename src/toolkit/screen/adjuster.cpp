/*
 * Puts UpdateLayout off to the end of the frame when an active object changes size.
 */
#include "toolkit/screen/adjuster.h"

#include "toolkit/device/screen_utils.h"

namespace toolkit {

void Adjuster::OnSizeChanged() {
  if (Object().IsActive()) Run(UpdateAtFrameEnd());
}

engine::Routine Adjuster::UpdateAtFrameEnd() {
  co_await engine::EndOfFrame();
  UpdateLayout();
}

bool Adjuster::IsTablet() { return !ScreenUtils::IsThisPhone(); }
// A square screen counts as horizontal, since neither side is smaller.
bool Adjuster::IsVertical() { return ScreenUtils::ScreenWidthInPixels() < ScreenUtils::ScreenHeightInPixels(); }

}  // namespace toolkit
