#include "menu/ui_buttons.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "menu/thematic_content.h"
#include "parents/settings_controller.h"
#include "toolkit/scene/persistent_singleton.h"

namespace menu {

using namespace engine;

static const Registered<UIButtons> kUIButtons("menu/UIButtons");

// ---- one

void UIButton::SetupInitPos(float xPos, float hidden, float visible) {
  hiddenYPos = hidden;
  visiblePos = visible;
  _rect->SetAnchoredPlace({xPos, hiddenYPos});
}

void UIButton::SetupBGIcon(const PictureRef& normal, const PictureRef& pressed) {
  _bgIcon->picture = normal;
  _button->pressedPicture = pressed;
}

void UIButton::SetupButton(Callback<> onClickAction) {
  OnClickAction = std::move(onClickAction);
  if (OnClickAction) {
    isActive = true;
    return;
  }
  Move(hiddenYPos, 0);
  isActive = false;
  isTouchBlocked = true;
}

void UIButton::Click() {
  if (!OnClickAction) return;
  (*UIButtons::Instance)->PlayClickSound();
  if (isTouchBlocked) return Log("Touch blocked");
  const Callback<> action = OnClickAction;  // it may set the buttons up anew
  action();
}

void UIButton::HideButton(float duration) {
  isTouchBlocked = true;
  Move(hiddenYPos, duration);
}

void UIButton::ShowButton(float duration) {
  isTouchBlocked = false;
  Move(visiblePos, duration);
}

void UIButton::Move(float yPos, float duration) {
  if (!isActive) return;
  KillTweens(_rect->Object());
  MoveAnchoredYTo(_rect->Object(), yPos, duration);
}

// ---- both

void UIButtons::Fields(FieldList& f) {
  f("leftUIButton", _leftUIButton)("rightUIButton", _rightUIButton);
  f("homeIcon", _homeIcon)("backIcon", _backIcon)("replayIcon", _replayIcon)("skipIcon", _skipIcon);
  f("nextIcon", _nextIcon)("clickSound", _clickSound)("hiddenYPos", hiddenYPos)("visiblePos", visiblePos);
  f("defaultUIButtonBGNormal", _defaultUIButtonBGNormal)("defaultUIButtonBGPressed", _defaultUIButtonBGPressed);
  f.Does("ClickLeft", &UIButtons::ClickLeft).Does("ClickRight", &UIButtons::ClickRight);
}

// From the side of the screen; by its proportions, in hundredths.
static float XPosFor(Vec2 screen) {
  const float ratio = std::nearbyint(screen.x / screen.y * 100);
  return ratio >= 257 ? 100 : ratio >= 133 ? 39 : 23.3f;
}

void UIButtons::OnCreated() {
  if (!toolkit::StaysForTheRun(*this, Instance)) return;
  const float xPos = XPosFor(ScreenSize());
  _leftUIButton.SetupInitPos(xPos, hiddenYPos, visiblePos);
  _rightUIButton.SetupInitPos(-xPos, hiddenYPos, visiblePos);
  UpdateButtonSkin();
  parents::SettingsController::OnThematicToggleSwitchedAction->Add(this, &UIButtons::UpdateButtonSkin);
}

void UIButtons::UpdateButtonSkin() {
  Log("UPDATING SKIN");
  PictureRef normal = _defaultUIButtonBGNormal, pressed = _defaultUIButtonBGPressed;
  if (const auto season = SeasonInUse()) {
    normal = season->UIButtonNormalBG;
    pressed = season->UIButtonPressedBG;
    if (!normal || !pressed) return LogWarning("[UIButtons]: NO SKIN FOR UI BUTTONS ASSIGNED");
  }
  for (UIButton* button : {&_leftUIButton, &_rightUIButton}) button->SetupBGIcon(normal, pressed);
}

void UIButtons::PlayClickSound() { WorldSounds().Play(_clickSound, SoundKind::Sound); }

void UIButtons::SetupButtons(Callback<> actionOnLeftButton, Callback<> actionOnRightButton) {
  _leftUIButton.SetupButton(std::move(actionOnLeftButton));
  _rightUIButton.SetupButton(std::move(actionOnRightButton));
}

void UIButtons::HideButtons(float duration) {
  _leftUIButton.HideButton(Seconds(duration));
  _rightUIButton.HideButton(Seconds(duration));
}

}  // namespace menu
