// The upper row of the main menu: a tab for each page, and the button that leads to the parents' area. Taps do what the
// menu has given them to do. The templates for phones and tablets are "templates/TopRow" and "templates/TopRowTablet".
#pragma once

#include <vector>

#include "catalogue/page_type.h"
#include "engine/screen/controls.h"

namespace menu {

class PageButton : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;

  // Over so many seconds. Both work before the tab has started.
  void SetPressed(float duration);
  void SetNormal(float duration);

  catalogue::PageType pageType = catalogue::PageType::None;
  engine::Callback<> ClickAction;

 private:
  void HandleThemeSkin();
  void ShowState(bool isPressed, float duration);
  engine::Colour GetButtonPressedTextColor(bool isPressed) const {
    return isPressed ? textPressedColor : engine::kWhite;
  }

  engine::Ref<engine::Button> _button;
  engine::Ref<engine::Image> _textImage;  // its label as a picture; may be none
  engine::Ref<engine::Label> _textTitle;  // its label as text
  engine::Ref<engine::Image> pressedStateImage, normalStateImage, pressedBack;
  engine::Colour textPressedColor;
  engine::PictureRef blackThemePressedSprite;  // the pressed picture without a season
  bool _themeSkinChecked = false;
};

class ForParentsButton : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  engine::Callback<> ClickAction;

 private:
  void SetupButtonUI();
  engine::PictureRef _blackPressedState, _blackNormalState;  // without a season
  engine::Ref<engine::Image> _buttonImage;
  engine::Ref<engine::Button> _button;
};

class TopRowManager : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;

  const std::vector<engine::Ref<PageButton>>& GetPageButtons() const { return pageButtons; }  // videos, games, stories
  const engine::Ref<PageButton>& GetPageButton(catalogue::PageType pageType) const;           // of videos for None
  const engine::Ref<ForParentsButton>& GetParentsButton() const { return _forParentsButton; }
  void SetButtonPressed(catalogue::PageType pageType, float duration) { GetPageButton(pageType)->SetPressed(duration); }
  void SetButtonNormal(catalogue::PageType pageType, float duration) { GetPageButton(pageType)->SetNormal(duration); }

 private:
  engine::Ref<engine::Image> _gradientImage;
  std::vector<engine::Ref<PageButton>> pageButtons;
  engine::Ref<ForParentsButton> _forParentsButton;
  engine::Ref<engine::Row> _topButtonsGroup;
};

}  // namespace menu
