#include "toolkit/screen/state_button.h"

#include <utility>

namespace toolkit {
namespace {

const engine::Registered<StateButton> kStateButton("toolkit/StateButton");
const engine::Registered<FlipStateButton> kFlipStateButton("toolkit/FlipStateButton");
const engine::Registered<Checkbox> kCheckbox("toolkit/Checkbox");
const engine::Registered<Switcher> kSwitcher("toolkit/Switcher");

constexpr float kSlideSeconds = 0.2f;

}  // namespace

void StateButton::Fields(engine::FieldList& f) {
  Button::Fields(f);
  f("isPressed", _isPressed)("stateImage", _stateImage)("stateColor", _stateColor);
  f.Does("ChangeState", &StateButton::ChangeState).Does("ResetState", &StateButton::ResetState);
}

void StateButton::OnCreated() {
  if (_isPressed) ChangeView();
}

void StateButton::ChangeState() {
  _isPressed = !_isPressed;
  ChangeView();
}

void StateButton::ResetState() {
  if (_isPressed) ChangeState();
}

void StateButton::ChangeView() {
  const auto face = Face();
  if (_stateImage) std::swap(face->picture, _stateImage);
  else std::swap(face->colour, _stateColor);
}

void FlipStateButton::ChangeView() { Object().SetScale(Object().Scale() * engine::Vec2{1, -1}); }

void Checkbox::Fields(engine::FieldList& f) {
  f("stateButton", stateButton)("background", _background)("color", _color)("pressedColor", _pressedColor);
  f.Does("ChangeState", &Checkbox::ChangeState);
}

void Checkbox::ChangeState() {
  stateButton->ChangeState();
  _background->colour = stateButton->IsPressedState() ? _pressedColor : _color;
}

void Switcher::Fields(engine::FieldList& f) {
  f("slider", _slider);
  f.Does("ChangeState", &Switcher::ChangeState);
}

void Switcher::ChangeState() {
  Object().Get<StateButton>()->ChangeState();
  FinishTweens(_slider->Object());  // mirrored from halfway, the knob would come to rest beside its end
  MoveAnchoredXTo(_slider->Object(), -_slider->AnchoredPlace().x, kSlideSeconds).Ease(engine::Ease::OutSine);
}

}  // namespace toolkit
