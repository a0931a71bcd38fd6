/*
 * Switches between column and row, and asks for a new layout only when the direction really
 * changes.
 */
#include "toolkit/screen/adaptive_layout_group.h"

namespace toolkit {

static const engine::Registered<AdaptiveLayoutGroup> kAdaptiveLayoutGroup("toolkit/AdaptiveLayoutGroup");

void AdaptiveLayoutGroup::SetIsVertical(bool isVertical) {
  if (isColumn == isVertical) return;
  isColumn = isVertical;
  engine::AskForLayout(Object());
}

}  // namespace toolkit
