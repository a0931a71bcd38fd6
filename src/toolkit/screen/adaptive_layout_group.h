// A column that can become a row: the same children, spacing and alignment.
#pragma once

#include "engine/screen/layout.h"

namespace toolkit {

class AdaptiveLayoutGroup : public engine::LineLayout {
 public:
  AdaptiveLayoutGroup() : LineLayout(true) {}
  void Fields(engine::FieldList& f) override {
    LineLayout::Fields(f);
    f("isVertical", isColumn);
  }

  bool IsVertical() const { return isColumn; }
  void SetIsVertical(bool isVertical);
};

}  // namespace toolkit
