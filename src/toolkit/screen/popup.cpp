#include "toolkit/screen/popup.h"

namespace toolkit {

static const engine::Registered<Popup> kPopup("toolkit/Popup");
static constexpr float kSeconds = 0.3f;

void Popup::Fields(engine::FieldList& f) {
  f("window", _window);
  f.Does("Show", &Popup::Show).Does("Hide", &Popup::Hide);
}

void Popup::OnCreated() { Object().SetActive(false); }

void Popup::Show() {
  Object().SetActive(true);
  if (!_window) return;
  KillTweens(_window);  // a hide that is under way would switch it off
  _window->SetScale(0);
  ScaleTo(_window, 1, kSeconds).Ease(engine::Ease::OutBack);
}

void Popup::Hide() {
  if (!_window) return Object().SetActive(false);
  KillTweens(_window);
  ScaleTo(_window, 0, kSeconds).Ease(engine::Ease::InBack).Then({this, [this] { Object().SetActive(false); }});
}

}  // namespace toolkit
