// The round buttons in the upper corners of players and games, one pair for the whole run. The click that all menus play
// belongs to them.
//
//   const auto buttons = *UIButtons::Instance;
//   buttons->SetLeftButtonAsHomeIcon();
//   buttons->SetupButtons({this, &Player::GoHome}, {});   // the right one stays away
//   buttons->ShowLeftButton();
//
// Until a button is shown, and again as soon as it hides, a tap on it only clicks.
#pragma once

#include <utility>

#include "engine/scene/audio.h"
#include "engine/scene/world.h"
#include "engine/screen/controls.h"

namespace menu {

// One of the two.
class UIButton {
 public:
  void Fields(engine::FieldList& f) { f("rect", _rect)("button", _button)("bgIcon", _bgIcon)("icon", _icon); }
  void SetupInitPos(float xPos, float hiddenYPos, float visiblePos);
  void SetupBGIcon(const engine::PictureRef& normal, const engine::PictureRef& pressed);
  void SetupInnerIcon(const engine::PictureRef& picture) { _icon->picture = picture; }
  void SetupButton(engine::Callback<> onClickAction);  // none: it hides and stays away
  void HideButton(float duration);
  void ShowButton(float duration);
  void Click();
  bool IsShown() const { return isActive && !isTouchBlocked; }

 private:
  void Move(float yPos, float duration);
  engine::Ref<engine::Rectangle> _rect;
  engine::Ref<engine::Button> _button;
  engine::Ref<engine::Image> _bgIcon, _icon;
  engine::Callback<> OnClickAction;
  float hiddenYPos = 0, visiblePos = 0;
  bool isActive = true, isTouchBlocked = true;  // until it is shown
};

class UIButtons : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<UIButtons>> Instance;  // none until a scene has brought them

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void PlayClickSound();

  void SetupButtons(engine::Callback<> actionOnLeftButton, engine::Callback<> actionOnRightButton);
  // They slide, by default in half a second.
  void HideButtons(float duration = kDefault);
  std::pair<bool, bool> AreShown() const { return {_leftUIButton.IsShown(), _rightUIButton.IsShown()}; }
  void ShowLeftButton(float duration = kDefault) { _leftUIButton.ShowButton(Seconds(duration)); }
  void ShowRightButton(float duration = kDefault) { _rightUIButton.ShowButton(Seconds(duration)); }

  void UpdateButtonSkin();  // of the season, while its theme is on

  void ClickLeft() { _leftUIButton.Click(); }  // called by the buttons
  void ClickRight() { _rightUIButton.Click(); }

  void SetLeftButtonAsHomeIcon() { _leftUIButton.SetupInnerIcon(_homeIcon); }
  void SetupLeftButtonAsBackIcon() { _leftUIButton.SetupInnerIcon(_backIcon); }
  void SetRightButtonAsReplayIcon() { _rightUIButton.SetupInnerIcon(_replayIcon); }
  void SetRightButtonAsSkipIcon() { _rightUIButton.SetupInnerIcon(_skipIcon); }
  void SetRightButtonAsNextIcon() { _rightUIButton.SetupInnerIcon(_nextIcon); }

 private:
  static constexpr float kDefault = -1;
  float Seconds(float duration) const { return duration == kDefault ? _defaultDuration : duration; }

  UIButton _leftUIButton, _rightUIButton;
  engine::PictureRef _homeIcon, _backIcon, _replayIcon, _skipIcon, _nextIcon;
  engine::PictureRef _defaultUIButtonBGNormal, _defaultUIButtonBGPressed;  // none: the colour of the scene file
  engine::ClipPtr _clickSound;
  float hiddenYPos = 160, visiblePos = -40;  // from the upper edge of the screen
  float _defaultDuration = 0.5f;
};

}  // namespace menu
