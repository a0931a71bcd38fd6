// The badge on a card whose content is not on the device. Two arrows run down through it while it is being fetched; a
// check mark says that all is there.
#pragma once

#include "engine/screen/controls.h"

namespace menu {

class MultiDownloadIcon : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  // `token`: of the card, which may go at any moment.
  void Setup(engine::CancelToken token, engine::Callback<> actionOnClick);
  void Enable(bool status);

  void SetToDownloadState();
  void SetDownloadingState();
  void StartDownloadAnimation();
  void RequestStopDownloadAnimation();  // the arrows finish their way
  bool IsDownloadAnimationRunning() const { return isDownloadAnimationRunning; }

  // The badge has no percentages: above 0 its arrows run, at 1 it says "done", once for each download.
  engine::Task<> UpdateProgress(float value, engine::CancelToken token);
  void ResetProgress() { currentProgress = 0; }
  engine::Task<> AnimateOnDownloadComplete();
  void HideCheckMark();

  engine::Callback<> OnDownloadCompleteAnimation;  // called when it has said so

 private:
  void RunFromTop(engine::Ref<engine::Image> arrow);
  void RunFromCentre(engine::Ref<engine::Image> arrow);
  void RunLeg(engine::Ref<engine::Image> arrow, engine::Box from, engine::Box to,
              void (MultiDownloadIcon::*next)(engine::Ref<engine::Image>));
  void LookBusy(bool isBusy);
  void AnimateTap();

  engine::Ref<engine::SceneObject> _multiDownloadIcon;  // all of it
  engine::Ref<engine::Image> _mainIcon;
  engine::Ref<engine::Image> _arrowIcon_1, _arrowIcon_2;
  engine::Ref<engine::SceneObject> _progressIcons;
  engine::Ref<engine::Image> _downloadCompleteIcon;
  engine::Ref<engine::Button> _multiDownloadButton;
  engine::Ref<engine::Image> busyDisc_;  // of another colour, seen while the arrows run

  // Which part of its picture an arrow shows when it is above, in and below the badge.
  engine::Box topPosition{{0, -1.1f}, {1, -0.1f}}, centerPosition{{0, 0}, {1, 1}}, bottomPosition{{0, 1.1f}, {1, 2.1f}};
  float _duration = 1.5f;  // seconds from one to the next

  bool _isStopRequested = false, _isBusy = false, isDownloadAnimationRunning = false, _isDownloadComplete = false;
  float currentProgress = 0;
  engine::CancelToken _cancellationToken;
  engine::Tween tapPulse_;
};

}  // namespace menu
