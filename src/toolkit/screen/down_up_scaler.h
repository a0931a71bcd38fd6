#pragma once

#include "engine/screen/controls.h"

namespace toolkit {

// Lets the button on its own object shrink a little while it is held.
class DownUpScaler : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override {
    f("time", _time)("scale", _scale)("useOriginalScale", _useOriginalScale);
  }
  void OnCreated() override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnPointerExit(engine::Pointer& pointer) override;
  void OnDisabled() override;  // hidden while it is held: it comes back in its own size

  float _time = 0.1f;  // seconds
  float _scale = 0.95f;
  bool _useOriginalScale = true;  // false: it rests at 1, whatever the scene says

 private:
  void ScaleBack();
  engine::Ref<engine::Button> _button;
  engine::Vec2 _originScale{1, 1};
};

}  // namespace toolkit
