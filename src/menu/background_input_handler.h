// The ground of a menu row, between and behind its cards.
#pragma once

#include "menu/row_drag.h"

namespace menu {

class BackgroundInputHandler : public RowDrag {
 public:
  void OnPointerDown(engine::Pointer& pointer) override;

 protected:
  void BeginRowDrag() override;
  void DragRow(engine::Pointer& pointer) override;

 private:
  engine::Vec2 initialContentPosition;  // of the row's content
};

}  // namespace menu
