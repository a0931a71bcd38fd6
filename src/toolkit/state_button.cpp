#include "toolkit/state_button.h"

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
  f("isPressed", isPressed)("stateImage", stateImage)("stateColor", stateColor);
  f.Does("ChangeState", &StateButton::ChangeState).Does("ResetState", &StateButton::ResetState);
}

void StateButton::OnCreated() {
  if (isPressed) ChangeView();
}

void StateButton::ChangeState() {
  isPressed = !isPressed;
  ChangeView();
}

void StateButton::ResetState() {
  if (isPressed) ChangeState();
}

void StateButton::ChangeView() {
  const auto face = Face();
  if (stateImage)
    std::swap(face->picture, stateImage);
  else
    std::swap(face->colour, stateColor);
}

void FlipStateButton::ChangeView() { Object().SetScale(Object().Scale() * engine::Vec2{1, -1}); }

void Checkbox::Fields(engine::FieldList& f) {
  f("stateButton", stateButton)("background", background)("color", color)("pressedColor", pressedColor);
  f.Does("ChangeState", &Checkbox::ChangeState);
}

void Checkbox::ChangeState() {
  stateButton->ChangeState();
  background->colour = stateButton->IsPressedState() ? pressedColor : color;
}

void Switcher::Fields(engine::FieldList& f) {
  f("slider", slider);
  f.Does("ChangeState", &Switcher::ChangeState);
}

void Switcher::ChangeState() {
  Object().Get<StateButton>()->ChangeState();
  FinishTweens(slider->Object());  // mirrored from halfway, the knob would come to rest beside its end
  MoveAnchoredXTo(slider->Object(), -slider->AnchoredPlace().x, kSlideSeconds).Ease(engine::Ease::OutSine);
}

}  // namespace toolkit
