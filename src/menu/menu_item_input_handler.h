// Tells taps on a card from drags.
#pragma once

#include "menu/menu_item_ui_handler.h"
#include "menu/row_drag.h"

namespace menu {

class MenuItemInputHandler : public RowDrag {
 public:
  void Fields(engine::FieldList& f) override;

  void Initialize(engine::Ref<MenuItem> menuItem, engine::Ref<MenuItemUIHandler> uIHandler);
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;

 private:
  static inline engine::PerRun<int> _s_blockTouchCounter{0};  // presses that were refused, on all cards

  void Release();
  engine::Vec2 CardPlace() const;  // in pixels

  engine::Ref<MenuItem> menuItem;
  engine::Ref<MenuItemUIHandler> _uiHandler;
  float dragThreshold = 40;  // pixels
  int pressFinger_ = -1;     // the latest one
  engine::Vec2 initialMousePosition;
  engine::Vec2 pressedAt_;  // where the card was then
  bool isPressed = false;   // and neither released nor turned into a drag
};

}  // namespace menu
