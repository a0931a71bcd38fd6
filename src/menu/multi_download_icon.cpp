#include "menu/multi_download_icon.h"

#include <algorithm>

namespace menu {

using namespace engine;

static const Registered<MultiDownloadIcon> kMultiDownloadIcon("menu/MultiDownloadIcon");

constexpr Colour kInk{0.169f, 0.133f, 0.2f, 1};
constexpr float kLookSeconds = 0.2f;

void MultiDownloadIcon::Fields(FieldList& f) {
  f("multiDownloadIcon", _multiDownloadIcon)("mainIcon", _mainIcon)("arrowIcon_1", _arrowIcon_1);
  f("arrowIcon_2", _arrowIcon_2)("progressIcons", _progressIcons)("downloadCompleteIcon", _downloadCompleteIcon);
  f("multiDownloadButton", _multiDownloadButton)("busyDisc", busyDisc_)("duration", _duration);
}

void MultiDownloadIcon::Setup(CancelToken token, Callback<> actionOnClick) {
  _cancellationToken = std::move(token);
  _multiDownloadButton->onClick.Add({this, [this, actionOnClick] {
                                       AnimateTap();
                                       actionOnClick();
                                     }});
}

void MultiDownloadIcon::Enable(bool status) {
  _multiDownloadIcon->SetActive(status);
  if (status) return;
  KillTweens(_arrowIcon_1), KillTweens(_arrowIcon_2);  // a card whose arrows run takes no taps
  _isBusy = false;
  RequestStopDownloadAnimation();
}

void MultiDownloadIcon::SetToDownloadState() {
  RequestStopDownloadAnimation();
  Enable(true);
  ScaleTo(_multiDownloadIcon, 1, 0.5f);
  ResetProgress();
  HideCheckMark();
  // Its content has been here before, and is gone: what said "done" then is needed once more.
  _isDownloadComplete = false;
  _progressIcons->SetScale(1);
  _mainIcon->colour.a = _downloadCompleteIcon->colour.a = 1;
}

void MultiDownloadIcon::SetDownloadingState() {
  StartDownloadAnimation();
  ResetProgress();
}

void MultiDownloadIcon::StartDownloadAnimation() {
  if (isDownloadAnimationRunning || _isBusy) return;
  isDownloadAnimationRunning = true;
  _isStopRequested = false;
  LookBusy(true);
  RunFromTop(_arrowIcon_1);
  RunFromCentre(_arrowIcon_2);
}

void MultiDownloadIcon::RunFromTop(Ref<Image> arrow) {
  _isBusy = true;
  RunLeg(arrow, topPosition, centerPosition, &MultiDownloadIcon::RunFromCentre);
}

void MultiDownloadIcon::RunFromCentre(Ref<Image> arrow) {
  _isBusy = true;
  RunLeg(arrow, centerPosition, bottomPosition, &MultiDownloadIcon::RunFromTop);
}

void MultiDownloadIcon::RunLeg(Ref<Image> arrow, Box from, Box to, void (MultiDownloadIcon::*next)(Ref<Image>)) {
  arrow->part = from;
  PartTo(arrow, to, _duration).Ease(Ease::Linear).Then({this, [this, arrow, next] {
                                                          if (_isStopRequested) _isBusy = false;
                                                          else (this->*next)(arrow);
                                                        }});
}

void MultiDownloadIcon::RequestStopDownloadAnimation() {
  if (!isDownloadAnimationRunning) return;
  _isStopRequested = true;
  isDownloadAnimationRunning = false;
  LookBusy(false);
}

void MultiDownloadIcon::LookBusy(bool isBusy) {
  if (!busyDisc_) return;
  FadeTo(busyDisc_, isBusy ? 1 : 0, kLookSeconds);
  for (const Ref<Image>& arrow : {_arrowIcon_1, _arrowIcon_2}) TintTo(arrow, isBusy ? kInk : kWhite, kLookSeconds);
}

Task<> MultiDownloadIcon::UpdateProgress(float value, CancelToken token) {
  if (token.IsCancelled() || _isDownloadComplete) co_return;
  if (value > 0) StartDownloadAnimation();
  currentProgress = std::min(value, 1.0f);
  if (currentProgress < 1) co_return;
  _isDownloadComplete = true;
  co_await AnimateOnDownloadComplete();
  OnDownloadCompleteAnimation();
}

Task<> MultiDownloadIcon::AnimateOnDownloadComplete() {
  const Ref<SceneObject> checkMark = _downloadCompleteIcon->Object();
  co_await ScaleTo(_progressIcons, 0, 0.5f);
  HideCheckMark();
  co_await ScaleTo(checkMark, 1, 0.5f).Ease(Ease::OutBack);
  co_await Seconds(0.5f, _cancellationToken);
  co_await ScaleTo(checkMark, 0, 0.5f).Ease(Ease::InBack);
  RequestStopDownloadAnimation();
  FadeTo(_downloadCompleteIcon, 0, 0.5f);
  co_await FadeTo(_mainIcon, 0, 0.5f);
}

void MultiDownloadIcon::HideCheckMark() { _downloadCompleteIcon->Object().SetScale(0); }

void MultiDownloadIcon::AnimateTap() {
  const Ref<SceneObject> icon = _mainIcon->Object();
  tapPulse_.Kill();
  tapPulse_ = Sequence().Add(ScaleTo(icon, 0.95f, 0.1f)).Add(ScaleTo(icon, 1, 0.1f));
}

}  // namespace menu
