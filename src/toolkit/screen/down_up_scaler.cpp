/*
 * Scales a button down on press and back on release, exit or disabling. With a resting scale of 2
 * and _scale 0.95 it shrinks to 1.9.
 */
#include "toolkit/screen/down_up_scaler.h"

namespace toolkit {

static const engine::Registered<DownUpScaler> kDownUpScaler("toolkit/DownUpScaler");

void DownUpScaler::OnCreated() {
  _button = Object().Get<engine::Button>();
  if (_useOriginalScale) _originScale = Object().Scale();
}

void DownUpScaler::OnPointerDown(engine::Pointer&) {
  // Only the press asks for interactable, so a button switched off while held still grows back.
  if (_button->interactable) ScaleTo(Object(), _originScale * _scale, _time).Ease(engine::Ease::OutSine);
}
void DownUpScaler::OnPointerUp(engine::Pointer&) { ScaleBack(); }
void DownUpScaler::OnPointerExit(engine::Pointer&) { ScaleBack(); }

void DownUpScaler::OnDisabled() { ScaleBack(); }

void DownUpScaler::ScaleBack() { ScaleTo(Object(), _originScale, _time).Ease(engine::Ease::InSine); }

}  // namespace toolkit
