// What the players of videos and of stories lay over their film. Both own one of each, and show and hide them together:
// see player_page.h.
#pragma once

#include "engine/screen/controls.h"

namespace menu {

enum class VideoState { IsPlaying, IsPaused };

// Tells when the finger that moves it comes and goes; those of other fingers don't count.
class CustomSlider : public engine::Slider {
 public:
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;

  engine::Callback<> OnPointerDownAction;
  engine::Callback<bool> OnPointerUpAction;  // whether the system took the finger: see Pointer::isTakenAway
};

// Plays and pauses, and shows which of the two comes next.
class CenterButton {
 public:
  void Fields(engine::FieldList& f) { f("button", _centerButton)("pauseIcon", _pauseIcon)("playIcon", _playIcon); }
  void Init(engine::Callback<> playAction, engine::Callback<> pauseAction);
  void Activate(bool isPlaying);
  void Disable() { _centerButton->Object().SetActive(false); }

  bool isTouchDisabled = false;

 private:
  void OnClick();
  void SetToPlayState(bool isToPlay);

  engine::Ref<engine::Button> _centerButton;
  engine::Ref<engine::Image> _pauseIcon, _playIcon;
  engine::Callback<> playAction_, pauseAction_;
  bool _isToPlayState = false;  // the next tap plays
};

// Waits below the screen while the controls are hidden.
class ProgressSlider {
 public:
  void Fields(engine::FieldList& f) { f("rect", _sliderRect)("slider", _slider); }
  void Init(engine::Callback<float> actionOnSliderChange);
  float SetupWidth(const engine::Rectangle& canvas);  // leaves a margin at both ends; answers how wide it is then

  void Show(float duration) { Move(true, duration); }
  void Hide(float duration) { Move(false, duration); }
  void SetValue(float value) { _slider->SetValueSilently(value); }  // from 0 to 1

  engine::Callback<> OnSliderPressStarted;
  engine::Callback<bool> OnSliderPressEnded;  // as above
  bool isEnabled = false;

 private:
  void Move(bool isShown, float duration);
  engine::Ref<engine::Rectangle> _sliderRect;
  engine::Ref<CustomSlider> _slider;
};

// A bar that has begun is at least as wide as it is high, so that its ends stay round. `part` is from 0 to 1.
void FillBar(engine::Rectangle& bar, float fullWidth, float part);

}  // namespace menu
