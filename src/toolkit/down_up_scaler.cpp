/*
 * Scales a button while it is pressed and back on release or when the pointer leaves.
 */
#include "toolkit/down_up_scaler.h"

namespace toolkit {

static const engine::Registered<DownUpScaler> kDownUpScaler("toolkit/DownUpScaler");

void DownUpScaler::OnCreated() {
  button_ = Object().Get<engine::Button>();
  // Otherwise originScale_ keeps the value it already has.
  if (useOriginalScale) originScale_ = Object().Scale();
}

void DownUpScaler::OnPointerDown(engine::Pointer&) {
  if (button_->interactable) ScaleTo(Object(), originScale_ * scale, time).Ease(engine::Ease::OutSine);
}
// Doesn't ask whether the button is interactable, so one disabled while held still returns to its
// scale.
void DownUpScaler::OnPointerUp(engine::Pointer&) { ScaleBack(); }
void DownUpScaler::OnPointerExit(engine::Pointer&) { ScaleBack(); }

void DownUpScaler::ScaleBack() { ScaleTo(Object(), originScale_, time).Ease(engine::Ease::InSine); }

}  // namespace toolkit
