#include "parents/menu_adjusters.h"

#include "parents/for_parents_settings.h"
#include "toolkit/device/screen_utils.h"
#include "toolkit/screen/pv_tweener.h"

namespace parents {

using namespace engine;
namespace ScreenUtils = toolkit::ScreenUtils;

static const Registered<CanvasAdjuster> kCanvasAdjuster("parents/CanvasAdjuster");
static const Registered<MenuItemAdjuster> kMenuItemAdjuster("parents/MenuItemAdjuster");
static const Registered<MenuAdjuster> kMenuAdjuster("parents/MenuAdjuster");

// The canvas is so large, one way round or the other.
constexpr float kLongSide = 1440, kShortSide = 1080;

void CanvasAdjuster::UpdateLayout() {
  const auto canvas = Object().Get<Canvas>();
  canvas->match = IsHorizontalPhone() ? 0 : 1;
  canvas->referenceSize = IsVertical() ? Vec2{kShortSide, kLongSide} : Vec2{kLongSide, kShortSide};
  canvas->Fit();
}

// ---- an entry

void MenuItemAdjuster::Fields(FieldList& f) {
  Adjuster::Fields(f);
  f("button", _button)("itemName", _itemName)("smallName", _smallName)("pointer", _pointer);
  f("chosenColour", chosenColour);
}

void MenuItemAdjuster::Init(Ref<SceneObject> page, const PictureRef& icon, Callback<Ref<MenuItemAdjuster>> callback,
                            const std::string& name) {
  Page = page;
  ShowText(*_itemName, name);
  ShowText(*_smallName, name);
  const auto image = _button->Object().Get<Image>();
  image->picture = icon;
  Object().Get<Rectangle>()->SetSize(icon->Size());
  image->TakeOwnSize();
  _button->onClick.Add({this, [this, callback] { callback(this); }});
}

void MenuItemAdjuster::Activate() {
  _button->ChangeState();
  ShowChosen(true);
}

void MenuItemAdjuster::ResetItem() {
  ShowChosen(false);
  _button->ResetState();
}

void MenuItemAdjuster::ShowChosen(bool isChosen) {
  Page->SetActive(isChosen);
  _pointer->Object().SetActive(isChosen);
  _itemName->colour = _smallName->colour = isChosen ? chosenColour : kWhite;
}

void MenuItemAdjuster::UpdateLayout() {
  const bool isNarrow = IsHorizontalTablet();
  _smallName->Object().SetActive(isNarrow);
  _itemName->Object().SetActive(!isNarrow);
  _pointer->corners.topRight = _pointer->corners.bottomRight = isNarrow ? 19 : 0;  // or it reaches the page
  _pointer->Area().SetSize({isNarrow ? 180.f : 600.f, _pointer->Area().Size().y});
  _pointer->Area().SetAnchoredPlace({isNarrow ? -20.f : 0.f, 0});
  const auto button = _button->Object().Get<Rectangle>();
  button->SetAnchoredPlace({button->AnchoredPlace().x, isNarrow ? 16.f : 0.f});
}

// ---- the menu

void MenuAdjuster::Fields(FieldList& f) {
  Adjuster::Fields(f);
  f("menuTop", _menuTop)("back", _back)("viewport", _viewport)("menuItemsContainer", _menuItemsContainer);
  f("fadeButton", _fadeButton);
  f.Does("SwitchMenu", &MenuAdjuster::SwitchMenu);
}

float MenuAdjuster::MenuTopHeight() const { return _menuTop->Size().y; }

void MenuAdjuster::UpdateLayout() {
  FinishTweens(Object());  // a drawer that is closing would switch the column off
  BackRow().SetActive(true);
  _fadeButton->SetActive(false);
  Object().SetScale(1);
  BackRow().GetOrAdd<LayoutElement>().height.min = 160;
  BackHolder().Get<LayoutGroup>()->align = Align::Right;
  SetScale(1);
  _menuItemsContainer->align = Align::UpperRight;
  Padding& padding = _menuItemsContainer->padding;
  padding.right = 34;
  padding.top = padding.left = padding.bottom;
  _viewport->vertical = true;

  IsVertical() ? ApplyVerticalLayout() : ApplyHorizontalLayout();
  UpdateItems();
  AskForLayout(Object());
  AskForLayout(BackHolder());
  AskForLayout(_menuItemsContainer->Object());
}

void MenuAdjuster::SetScale(float scale) {
  BackHolder().SetScale(scale);
  _menuItemsContainer->Object().SetScale(scale);
}

void MenuAdjuster::ApplyVerticalLayout() {
  Object().SetSiblingIndex(_menuTop->Object().SiblingIndex() +
                           (Object().SiblingIndex() > _menuTop->Object().SiblingIndex()));
  Object().SetActive(false);
  _menuTop->Object().SetActive(true);
  Room().ignored = true;
  const float share = ScreenUtils::GetAspectRatio() >= 2.5f ? 0.7f : IsTablet() ? 0.35f : 0.6f;
  const auto area = Object().Get<Rectangle>();
  area->SetSize({ScreenUtils::ScreenWidthUI(share, kLongSide), kLongSide});
  area->SetAnchoredPlace({});

  _menuItemsContainer->align = Align::UpperLeft;
  Padding& padding = _menuItemsContainer->padding;
  padding.top = padding.left = 80;
  if (IsTablet()) {
    Room().width.preferred = Room().width.min = 381.6f;
    BackRow().Get<LayoutElement>()->height.min = 129.6f;
    BackHolder().Get<LayoutGroup>()->align = Align::Left;
    SetScale(0.6f);
    padding.left = 0;
  } else {
    _menuItemsContainer->Object().SetScale(0.75f);
    padding.top = 120;
    padding.left = 34;
  }
  ShowNames(true);
  BackRow().SetActive(false);
}

void MenuAdjuster::ApplyHorizontalLayout() {
  constexpr float kPhoneWidth = 636, kTabletWidth = 216, kLeastWidth = 160;
  Object().ToFirstSibling();
  Object().SetActive(true);
  _menuTop->Object().SetActive(false);
  Room().ignored = false;
  Wish& width = Room().width;
  if (IsTablet()) {
    width.preferred = width.min = kTabletWidth;
    _menuItemsContainer->padding.top = 48;
  } else {
    const float scale = kLongSide / ScreenUtils::ScreenWidthUI(1, kShortSide);
    width.preferred = width.min = kPhoneWidth * scale;
    BackRow().Get<LayoutElement>()->height.min = 216 * scale;
    BackHolder().Get<LayoutGroup>()->align = Align::Left;
    _menuItemsContainer->align = Align::UpperLeft;
    _menuItemsContainer->padding.top = 50;
    SetScale(scale);
  }
  ShowNames(!IsTablet());
  if (width.min < kLeastWidth) width.preferred = width.min = kLeastWidth;
}

void MenuAdjuster::ShowNames(bool areShown) {
  _back->SetNameState(areShown);
  for (const auto& item : _menuItemsContainer->Object().GetBelow<MenuItemAdjuster>(true)) item->SetNameState(areShown);
}

void MenuAdjuster::UpdateItems() {
  _back->UpdateLayoutManually();
  for (const auto& item : _menuItemsContainer->Object().GetBelow<MenuItemAdjuster>(true)) item->UpdateLayoutManually();
}

void MenuAdjuster::SwitchMenu() {
  if (IsHorizontal()) return;
  const bool isOpen = Object().IsActive();
  if (isOpen) {
    toolkit::PVTweener::HideWithSlide(Object());
  } else {
    toolkit::PVTweener::ShowWithSlide(Object());
    _fadeButton->SetSiblingIndex(Object().SiblingIndex() - (_fadeButton->SiblingIndex() < Object().SiblingIndex()));
  }
  _fadeButton->SetActive(!isOpen);
  UpdateItems();
}

}  // namespace parents
