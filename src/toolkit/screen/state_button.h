// Buttons that stay pressed, and the controls that are made of them: a checkbox and a switch.
#pragma once

#include "engine/screen/controls.h"

namespace toolkit {

class StateButton : public engine::Button {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;

  bool IsPressedState() const { return _isPressed; }
  void ChangeState();
  void ResetState();          // not pressed
  virtual void ChangeView();  // between its two looks; twice brings back the first

  bool _isPressed = false;
  // The look that is not shown now: a picture, or without one a colour.
  engine::PictureRef _stateImage;
  engine::Colour _stateColor = engine::kWhite;
};

// Shows its state by standing on its head, as the arrow of an open list.
class FlipStateButton : public StateButton {
 public:
  void ChangeView() override;
};

class Checkbox : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void ChangeState();

  engine::Ref<StateButton> stateButton;
  engine::Ref<engine::Image> _background;
  engine::Colour _color = engine::kWhite, _pressedColor = engine::kWhite;
};

// The StateButton on its own object, with a knob that slides to the other side.
class Switcher : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void ChangeState();

  engine::Ref<engine::Rectangle> _slider;
};

}  // namespace toolkit
