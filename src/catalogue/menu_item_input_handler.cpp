/*
 * Turns the pointer events on a card into a tap or a drag. A press arms the card, and lifting the
 * pointer opens it unless the pointer has moved by dragThreshold, which disarms it. Meanwhile both
 * scroll views are told that a drag begins, but they get no movement until ChooseAxis has picked
 * one and switched the other off. OnEndDrag switches both on again. Initialize has to come before
 * the first press, since the handlers use the card and its UI handler unchecked.
 */
#include "catalogue/menu_item_input_handler.h"

#include <cmath>

#include "catalogue/menu_item.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/log.h"

namespace catalogue {

using namespace engine;

static const Registered<MenuItemInputHandler> kMenuItemInputHandler("catalogue/MenuItemInputHandler");

constexpr int kRefusedPressesThatLiftTheBlock = 6;

void MenuItemInputHandler::Fields(FieldList& f) { f("dragThreshold", dragThreshold)("dragDelay", dragDelay); }

void MenuItemInputHandler::Initialize(Ref<MenuItem> menuItem, Ref<MenuItemUIHandler> uIHandler) {
  this->menuItem = menuItem;
  _uiHandler = uIHandler;
}

// ---- taps

void MenuItemInputHandler::OnPointerDown(Pointer& pointer) {
  // Returns before the counter below, so presses during loading do not help to lift the block.
  if (MenuItemUtils::IsPackSceneLoading()) return Log("[MenutItemInputHandler]: Touch blocked, scene is loading");
  if (*MenuItem::s_touchBlocked) {
    Log("[MenutItemInputHandler]: Touch blocked on menu items");
    // Five refused presses in a row of counting do nothing. The sixth resets the counter and lifts
    // the block but is itself swallowed, so the seventh is the first that can work.
    if (++*_s_blockTouchCounter < kRefusedPressesThatLiftTheBlock) return;
    *_s_blockTouchCounter = 0;
    *MenuItem::s_touchBlocked = false;
    return;
  }
  initialMousePosition = pointer.place;
  *MenuItem::LastClickedItem = menuItem;
  isPressed = true;
  _uiHandler->AnimatePress();
}

void MenuItemInputHandler::OnPointerUp(Pointer&) {
  // The drag has already released the card, so this ends without OnClickAction.
  if (isDragged) {
    isDragged = false;
    Release();
  } else if (isPressed) {
    Release();
    if (!MenuItem::IsSomethingOpening()) menuItem->OnClickAction(true);  // another finger may have been quicker
  }
}

void MenuItemInputHandler::Release() {
  isPressed = false;
  _uiHandler->AnimateRelease();
}

// ---- drags

void MenuItemInputHandler::OnDragReady(Pointer& pointer) {  // a finger stops what glides
  if (!HasScrollViews()) return;
  verticalScrollRect->OnDragReady(pointer);
  horizontalScrollRect->OnDragReady(pointer);
}

void MenuItemInputHandler::OnBeginDrag(Pointer& pointer) {
  if (!HasScrollViews()) return;
  initialMousePosition = pointer.pressPlace;
  initialDragPosition = currentDragPosition = pointer.place;
  isScrollingHorizontally = isScrollingVertically = false;
  for (const Ref<ScrollView>& view : {verticalScrollRect, horizontalScrollRect}) {
    view->SetOn(true);  // the end of the last drag may never have come
    view->OnBeginDrag(pointer);
  }
  // Not awaited: the choice is made while drag events keep updating currentDragPosition.
  ChooseAxis();
}

Task<> MenuItemInputHandler::ChooseAxis() {
  // From seconds to milliseconds: 0.01 becomes 10.
  co_await Milliseconds(dragDelay * 1000);
  if (isScrollingHorizontally || isScrollingVertically) co_return;
  Vec2 way = currentDragPosition - initialDragPosition;
  if (way == Vec2{}) way = initialDragPosition - initialMousePosition;  // a slow finger: what made it a drag decides
  // A way of (30, -12) is horizontal and switches the page's view off. With equal parts, as in
  // (20, 20), the strict comparison makes it vertical.
  isScrollingHorizontally = std::abs(way.x) > std::abs(way.y);
  isScrollingVertically = !isScrollingHorizontally;
  (isScrollingHorizontally ? verticalScrollRect : horizontalScrollRect)->SetOn(false);
}

void MenuItemInputHandler::OnDrag(Pointer& pointer) {
  // Measured in any direction: with a threshold of 40, a move of (24, 32) has length 40 and is
  // just enough. Release clears isPressed, so this happens once for a press, and it works without
  // scroll views too.
  if (isPressed && (pointer.place - initialMousePosition).Length() >= dragThreshold) {
    (*delivery::EpisodeBundleDownloadService::Instance)->DisableSceneLaunch();
    Release();
    isDragged = true;
  }
  if (!HasScrollViews()) return;
  currentDragPosition = pointer.place;
  if (isScrollingHorizontally) horizontalScrollRect->OnDrag(pointer);
  if (isScrollingVertically) verticalScrollRect->OnDrag(pointer);
}

void MenuItemInputHandler::OnEndDrag(Pointer& pointer) {
  if (!HasScrollViews()) return;
  isScrollingHorizontally = isScrollingVertically = false;
  // Both views were told of the beginning, so both are told of the end, whichever was chosen.
  for (const Ref<ScrollView>& view : {verticalScrollRect, horizontalScrollRect}) {
    view->OnEndDrag(pointer);
    view->SetOn(true);
  }
}

}  // namespace catalogue
