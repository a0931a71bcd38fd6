// A surface on a canvas that is painted by finger; all but the first button of a mouse take away. It is done when the
// finger has been near all the checkpoints: the children of its "Mask/Leaf-new".
//
// Instead of this the games use minigame/kit/wand_painting.h.
#pragma once

#include "engine/base/events.h"
#include "engine/screen/canvas_items.h"

namespace workshop {
using namespace engine;

class MaskPainter : public Component {
 public:
  void Fields(FieldList& f) override { f("spot", spot)("stroke", stroke); }
  void OnStart() override;
  void OnPointerDown(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;

  void SetUpActionOnCompletion(Callback<> onCompleteAction) { actionCompleteColor_ = std::move(onCompleteAction); }

  Ref<Image> spot;        // the brush
  Ref<Rectangle> stroke;  // carries it, and reaches back over the way of the finger

 private:
  void Paint(const Pointer& pointer, bool isDrag);
  void CheckPoints(Vec2 finger);
  Callback<> actionCompleteColor_;
  bool gameEnded_ = false;
};

}  // namespace workshop
