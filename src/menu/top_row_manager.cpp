#include "menu/top_row_manager.h"

#include "menu/main_menu_controller.h"
#include "menu/thematic_content.h"

namespace menu {

using namespace engine;
using namespace catalogue;

static const Registered<TopRowManager> kTopRowManager("menu/TopRowManager");
static const Registered<PageButton> kPageButton("menu/PageButton");
static const Registered<ForParentsButton> kForParentsButton("menu/ForParentsButton");

// ---- the row

void TopRowManager::Fields(FieldList& f) {
  f("gradientImage", _gradientImage)("pageButtons", pageButtons)("forParentsButton", _forParentsButton);
  f("topButtonsGroup", _topButtonsGroup);
}

void TopRowManager::OnStart() {
  struct Room {
    float spacing, right;
  };
  constexpr Room kWidePhone{37.9f, 99}, kPhone{19.3f, 63}, kTablet{18.68f, -52}, kSquareTablet{13.23f, -84};
  const float shape = MainMenuController::ScreenShape();
  const Room room = MainMenuController::IsTablet() ? (shape < 1.33f ? kSquareTablet : kTablet)
                                                   : (shape > 1.78f ? kWidePhone : kPhone);
  _topButtonsGroup->spacing = room.spacing;
  _topButtonsGroup->padding.left = _topButtonsGroup->padding.right = room.right;  // the tabs stay in the middle
  AskForLayout(_topButtonsGroup->Object());
  if (const auto season = SeasonInUse()) _gradientImage->colour = season->GradientColor;
}

const Ref<PageButton>& TopRowManager::GetPageButton(PageType pageType) const {
  return pageButtons.at(pageType == PageType::Stories ? 2 : pageType == PageType::Games ? 1 : 0);
}

// ---- tabs

void PageButton::Fields(FieldList& f) {
  f("pageType", pageType)("button", _button)("textImage", _textImage)("textTitle", _textTitle);
  f("pressedStateImage", pressedStateImage)("normalStateImage", normalStateImage)("pressedBack", pressedBack);
  f("textPressedColor", textPressedColor)("blackThemePressedSprite", blackThemePressedSprite);
}

void PageButton::OnStart() {
  _button->onClick.Add({this, [this] { ClickAction(); }});
  if (!_themeSkinChecked) HandleThemeSkin();
}

void PageButton::HandleThemeSkin() {
  _themeSkinChecked = true;
  const auto season = SeasonInUse();
  if (!season) {
    pressedStateImage->picture = blackThemePressedSprite;
    return;
  }
  const SectionButtonsSkin& skin = season->SectionsButtons;
  textPressedColor = skin.PressedSectionButtonTextColor;
  pressedBack->colour = skin.PressedSectionButtonColor.WithAlpha(pressedBack->colour.a);
  pressedStateImage->picture = skin.PressedSectionImage;
  if (pageType == PageType::Videos) normalStateImage->picture = skin.VideosNormalState;
  if (pageType == PageType::Games) normalStateImage->picture = skin.GamesNormalState;
  if (pageType == PageType::Stories) normalStateImage->picture = skin.StoriesNormalState;
}

void PageButton::SetPressed(float duration) { ShowState(true, duration); }
void PageButton::SetNormal(float duration) { ShowState(false, duration); }

void PageButton::ShowState(bool isPressed, float duration) {
  if (!_themeSkinChecked) HandleThemeSkin();
  const auto fade = [duration](const Ref<Image>& image, bool isShown) {
    return FadeTo(Ref<CanvasItem>(image), isShown ? 1.f : 0.f, duration);
  };
  fade(normalStateImage, !isPressed);
  fade(pressedBack, isPressed);
  fade(pressedStateImage, isPressed);
  const Colour text = GetButtonPressedTextColor(isPressed);
  TintTo(Ref<CanvasItem>(_textTitle), text, duration);
  if (_textImage) TintTo(Ref<CanvasItem>(_textImage), text, duration);
}

// ---- parents

void ForParentsButton::Fields(FieldList& f) {
  f("blackPressedState", _blackPressedState)("blackNormalState", _blackNormalState);
  f("buttonImage", _buttonImage)("button", _button);
}

void ForParentsButton::OnStart() {
  _button->onClick.Add({this, [this] { ClickAction(); }});
  SetupButtonUI();
}

void ForParentsButton::SetupButtonUI() {
  const auto season = SeasonInUse();
  _buttonImage->picture = season ? season->ForParentsNormal : _blackNormalState;
  _button->pressedPicture = season ? season->ForParentsPressed : _blackPressedState;
  if (season) _buttonImage->TakeOwnSize();
}

}  // namespace menu
