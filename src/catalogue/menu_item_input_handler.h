// Tells taps on a card from drags. A drag moves the row or the whole page, whichever way it goes at first.
#pragma once

#include "catalogue/menu_item_ui_handler.h"
#include "engine/controls.h"

namespace catalogue {

class MenuItemInputHandler : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  void Initialize(engine::Ref<MenuItem> menuItem, engine::Ref<MenuItemUIHandler> uIHandler);
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;
  void OnDragReady(engine::Pointer& pointer) override;
  void OnBeginDrag(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnEndDrag(engine::Pointer& pointer) override;

  engine::Ref<engine::ScrollView> verticalScrollRect, horizontalScrollRect;  // the page's and the row's

 private:
  static inline engine::PerRun<int> _s_blockTouchCounter{0};  // presses that were refused, on all cards

  bool HasScrollViews() const { return verticalScrollRect && horizontalScrollRect; }
  engine::Task<> ChooseAxis();
  void Release();

  engine::Ref<MenuItem> menuItem;
  engine::Ref<MenuItemUIHandler> _uiHandler;
  float dragThreshold = 40;  // pixels
  float dragDelay = 0.01f;   // seconds after which the way of a drag is clear
  engine::Vec2 initialMousePosition, initialDragPosition, currentDragPosition;  // pixels
  bool isPressed = false, isDragged = false, isScrollingHorizontally = false, isScrollingVertically = false;
};

}  // namespace catalogue
