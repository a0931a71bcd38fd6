// The round badge in the middle of a card: a play button, a check mark, or nothing. What has just been finished turns
// into a check mark before the child's eyes.
#pragma once

#include "engine/screen/canvas_items.h"

namespace menu {

class CenterIcon : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  void Setup(engine::CancelToken token) { _cancellationToken = std::move(token); }  // of the card
  void SetupCenterIcon(bool isOnDevice, bool isCompleted, bool isRecentlyCompleted, bool isRedCheckMark,
                       bool isPlayButtonAvailable);
  void SetupToPlayState(bool isPlayButtonAvailable);
  void SetupCheckMarkState(bool isRedCheckMark);
  engine::Task<> AnimateSwitchToCompleted(engine::Callback<> onHalfAnimationAction, bool isRotationRequried);

 private:
  void SetCenterCircleState(bool iconEnabled, engine::Colour iconColor, bool shadowEnabled);

  engine::Ref<engine::SceneObject> _centerCircleMain;
  engine::Ref<engine::Image> _centerCircleShadow, _centerCircleIcon, _playIcon, _checkMarkIcon;
  engine::Colour _blueCheckMarkColor, _redCheckMarkColor;
  engine::CancelToken _cancellationToken;
};

}  // namespace menu
