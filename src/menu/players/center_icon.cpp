#include "menu/players/center_icon.h"

#include "engine/base/log.h"

namespace menu {

using namespace engine;

static const Registered<CenterIcon> kCenterIcon("menu/CenterIcon");

constexpr float kSwitchSeconds = 1;

void CenterIcon::Fields(FieldList& f) {
  f("centerCircleMain", _centerCircleMain)("centerCircleShadow", _centerCircleShadow);
  f("centerCircleIcon", _centerCircleIcon)("playIcon", _playIcon)("checkMarkIcon", _checkMarkIcon);
  f("blueCheckMarkColor", _blueCheckMarkColor)("redCheckMarkColor", _redCheckMarkColor);
}

void CenterIcon::SetupCenterIcon(bool isOnDevice, bool isCompleted, bool isRecentlyCompleted, bool isRedCheckMark,
                                 bool isPlayButtonAvailable) {
  if (isOnDevice && isCompleted && !isRecentlyCompleted) return SetupCheckMarkState(isRedCheckMark);
  SetupToPlayState(isPlayButtonAvailable);
  if (isOnDevice && isCompleted)
    AnimateSwitchToCompleted({this, [this, isRedCheckMark] { SetupCheckMarkState(isRedCheckMark); }},
                             isPlayButtonAvailable);
}

void CenterIcon::SetupToPlayState(bool isPlayButtonAvailable) {
  _checkMarkIcon->Object().SetActive(false);
  _playIcon->Object().SetActive(isPlayButtonAvailable);
  SetCenterCircleState(isPlayButtonAvailable, {0, 0, 0, isPlayButtonAvailable ? 0.5f : 0}, false);
}

void CenterIcon::SetupCheckMarkState(bool isRedCheckMark) {
  _checkMarkIcon->Object().SetActive(true);
  _checkMarkIcon->colour = isRedCheckMark ? _redCheckMarkColor : _blueCheckMarkColor;
  _playIcon->Object().SetActive(false);
  SetCenterCircleState(true, kWhite, true);
}

void CenterIcon::SetCenterCircleState(bool iconEnabled, Colour iconColor, bool shadowEnabled) {
  _centerCircleIcon->SetOn(iconEnabled);
  _centerCircleIcon->colour = iconColor;
  _centerCircleShadow->SetOn(shadowEnabled);
}

Task<> CenterIcon::AnimateSwitchToCompleted(Callback<> onHalfAnimationAction, bool isRotationRequried) {
  co_await Seconds(0.5f, _cancellationToken);
  Log("ANIMATE TO COMPLETED");
  constexpr float half = kSwitchSeconds / 2;
  if (!isRotationRequried) {
    _centerCircleMain->SetScale(0);
    onHalfAnimationAction();
    ScaleTo(_centerCircleMain, 1, half).Ease(Ease::OutBack);
    co_return;
  }
  ScaleTo(_centerCircleMain, 0.8f, half);
  co_await TurnCardTo(_centerCircleMain, 90, half);
  if (_cancellationToken.IsCancelled()) co_return;
  onHalfAnimationAction();  // while it stands edge-on
  ScaleTo(_centerCircleMain, 1, half);
  TurnCardTo(_centerCircleMain, 0, half);
}

}  // namespace menu
