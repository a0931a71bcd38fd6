#include "menu/players/player_controls.h"

#include <algorithm>

#include "menu/main_menu_controller.h"
#include "menu/ui_buttons.h"

namespace menu {

using namespace engine;

static const Registered<CustomSlider> kCustomSlider("menu/CustomSlider");

// ---- slider

void CustomSlider::OnPointerDown(Pointer& pointer) {
  const bool wasHeld = IsHeld();
  Slider::OnPointerDown(pointer);
  if (!wasHeld && IsHeld()) OnPointerDownAction();
}

void CustomSlider::OnPointerUp(Pointer& pointer) {
  const bool wasHeld = IsHeld();
  Slider::OnPointerUp(pointer);
  if (wasHeld && !IsHeld()) OnPointerUpAction(pointer.isTakenAway);
}

constexpr float kHiddenPlace = -200, kMargin = 100, kTabletMargin = 40;

void ProgressSlider::Init(Callback<float> actionOnSliderChange) {
  _slider->onChanged.Add([=, this](float value) {
    if (isEnabled) actionOnSliderChange(value);
  });
  _slider->OnPointerDownAction = [this] {
    if (isEnabled) OnSliderPressStarted();
  };
  _slider->OnPointerUpAction = [this](bool isTakenAway) { OnSliderPressEnded(isTakenAway); };
}

float ProgressSlider::SetupWidth(const Rectangle& canvas) {
  const float margin = MainMenuController::IsTablet() ? kTabletMargin : kMargin;
  _sliderRect->SetOffsets({margin, _sliderRect->OffsetMin().y}, {-margin, _sliderRect->OffsetMax().y});
  return canvas.Size().x - 2 * margin;
}

void ProgressSlider::Move(bool isShown, float duration) {
  isEnabled = isShown;
  KillTweens(_sliderRect->Object());
  MoveAnchoredYTo(_sliderRect->Object(), isShown ? 0 : kHiddenPlace, duration);
}

// ---- the button in the middle

void CenterButton::Init(Callback<> playAction, Callback<> pauseAction) {
  playAction_ = std::move(playAction);
  pauseAction_ = std::move(pauseAction);
  SetToPlayState(false);
  _centerButton->onClick.Add([this] { OnClick(); });
}

void CenterButton::Activate(bool isPlaying) {
  SetToPlayState(!isPlaying);
  _centerButton->Object().SetActive(true);
  isTouchDisabled = false;
}

void CenterButton::OnClick() {
  if (isTouchDisabled) return;
  if (const auto buttons = *UIButtons::Instance) buttons->PlayClickSound();
  const bool plays = _isToPlayState;
  SetToPlayState(!plays);
  plays ? playAction_() : pauseAction_();
}

void CenterButton::SetToPlayState(bool isToPlay) {
  _isToPlayState = isToPlay;
  _playIcon->Object().SetActive(isToPlay);
  _pauseIcon->Object().SetActive(!isToPlay);
}

void FillBar(Rectangle& bar, float fullWidth, float part) {
  const float height = bar.Size().y;
  bar.SetSize({part == 0 ? 0 : std::max(fullWidth * part, height), height});
}

}  // namespace menu
