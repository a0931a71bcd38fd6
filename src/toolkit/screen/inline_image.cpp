/*
 * Fits the height to the width in each update: a 200 by 100 picture at width 300 becomes 150 high.
 */
#include "toolkit/screen/inline_image.h"

namespace toolkit {

static const engine::Registered<InlineImage> kInlineImage("toolkit/InlineImage");

void InlineImage::OnUpdate() {
  if (!picture) return;
  const float width = Area().Size().x;
  const engine::Vec2 size{width, width * picture->Size().y / picture->Size().x};
  if (Area().Size() != size) Area().SetSize(size);
}

}  // namespace toolkit
