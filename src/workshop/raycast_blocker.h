// Lets an image catch fingers, so that nothing behind it can be touched, or lets them through. By itself the image is the
// one on its own object.
//
// Instead of this the app sets catchesFingers of the image itself.
#pragma once

#include "engine/screen/canvas_items.h"

namespace workshop {

class RaycastBlocker : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override {
    f("image", _image).Does("SetActiveRaycastBlocker", &RaycastBlocker::SetActiveRaycastBlocker);
  }
  void OnCreated() override {
    if (!_image) _image = Object().Get<engine::Image>();
  }
  void SetActiveRaycastBlocker(bool isActive) { _image->catchesFingers = isActive; }

  engine::Ref<engine::Image> _image;
};

}  // namespace workshop
