#include "menu/menu_item_ui_handler.h"

#include "catalogue/item_icon_loader.h"
#include "menu/menu_item.h"
#include "menu/thematic_content.h"

namespace menu {

using namespace engine;
using namespace catalogue;

static const Registered<MenuItemUIHandler> kMenuItemUIHandler("menu/MenuItemUIHandler");

constexpr Colour kPressedTint{0.85f, 0.85f, 0.85f, 1};
constexpr float kPressedScale = 0.95f, kPressSeconds = 0.1f;

void MenuItemUIHandler::Fields(FieldList& f) { f("mainObject", _mainObject)("cover", _cover)("frame", _frame); }

void MenuItemUIHandler::Setup(Ref<MenuItem> menuItem, MenuItemData menuItemData) {
  _menuItem = menuItem;
  _menuItemData = std::move(menuItemData);
}

Task<> MenuItemUIHandler::LoadCover(CancelToken cancellationToken) {
  if (_isCoverLoaded) co_return;
  const Ref<ItemIconLoader> icons = *ItemIconLoader::Instance;
  const PictureRef icon =
      _menuItemData.ItemType == ItemType::Game
          ? co_await icons->LoadGameIconAsync(_menuItemData.Episode, _menuItemData.GameIndex, cancellationToken)
          : co_await icons->LoadEpisodeIconAsync(_menuItemData.Episode, cancellationToken);
  if (cancellationToken.IsCancelled()) co_return;
  _cover->picture = icon ? icon : DefaultIcon();
  HandlePressedFade(false, 0.5f);
  _isCoverLoaded = true;
}

void MenuItemUIHandler::SetDefaultCover() {
  if (!_isCoverLoaded) return;
  _cover->picture = DefaultIcon();
  _isCoverLoaded = false;
  Fade(0, 0.2f);
}

PictureRef MenuItemUIHandler::DefaultIcon() const {
  const Ref<ItemIconLoader> icons = *ItemIconLoader::Instance;
  return _menuItemData.ItemType == ItemType::Game ? icons->DefaultGamesIcon : icons->DefaultEpisodeIcon;
}

void MenuItemUIHandler::HandleItemSkin() {
  if (_menuItemData.IsRecommended) return EnableFrame(true, kWhite);
  if (const auto season = SeasonInUse(); season && season->IsIconBordersEnabled) EnableFrame(true, season->FrameColor);
}

void MenuItemUIHandler::EnableFrame(bool isEnabled, Colour color) {
  _frame->colour = color;
  _frame->Object().SetActive(isEnabled);
}

void MenuItemUIHandler::AnimatePress() {
  HandlePressedFade(true, kPressSeconds);
  if (_initScale == 0) _initScale = _mainObject->Scale().x;
  ScaleItem(kPressedScale * _initScale, kPressSeconds);
}

void MenuItemUIHandler::AnimateRelease() {
  HandlePressedFade(false, kPressSeconds);
  ScaleItem(_initScale, kPressSeconds);
}

void MenuItemUIHandler::Fade(float value, float duration) {
  if (!IsGone()) Tint(FadeTo(_cover, value, duration));
}

void MenuItemUIHandler::HandlePressedFade(bool isPressed, float duration) {
  if (!IsGone()) Tint(TintTo(_cover, isPressed ? kPressedTint : kWhite, duration));
}

void MenuItemUIHandler::Tint(Tween tween) {
  _currentFadeTween.Kill();
  _currentFadeTween = tween;
}

void MenuItemUIHandler::ScaleItem(float value, float duration) { ScaleTo(_mainObject, value, duration); }

bool MenuItemUIHandler::IsGone() const { return !_menuItem || _menuItem->IsCancellationRequested(); }

}  // namespace menu
