// An image as wide as its rectangle, and as high as its picture then is.
#pragma once

#include "engine/screen/canvas_items.h"

namespace toolkit {

class InlineImage : public engine::Image {
 public:
  void OnUpdate() override;
};

}  // namespace toolkit
