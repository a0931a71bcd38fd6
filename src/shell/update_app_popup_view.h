// Offers a newer version of the app: update now, or later; when this version may not be used any more, update now or
// close the app. The template is "templates/UpdatePopup".
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/tasks.h"
#include "engine/screen/controls.h"
#include "localization/localize.h"
#include "shell/update_app_data.h"

namespace shell {

class UpdateAppPopupView : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  engine::Task<> ShowAsync(UpdateType updateType, std::shared_ptr<const UpdateAppData> data);
  engine::Task<> WaitForPopupHideAsync();  // only a newer version that is put off ends this

 private:
  void UpdateLocale();
  void OnUpdatePressed();
  void OnLaterPressed();
  void OnClosePressed();
  void OnBackKey();
  engine::Task<> HideAsync();
  engine::Task<> DelayedCloseAppAsync();

  engine::Ref<engine::CanvasGroup> _mainCanvas;
  engine::Ref<engine::Button> _updateNowButton, _updateLaterButton, _closeButton;
  engine::Ref<localization::Localize> _mainTitleLocalize, _secondTitleLocalize, _buttonUpdateLocalize,
      _buttonLaterLocalize, _buttonCloseLocalize;
  float _tweenDuration = 0.2f;  // seconds
  bool _isForce = false;

  std::shared_ptr<const UpdateAppData> _updateAppData;
  engine::Completion<> _popupIterationComplete;
  bool isLeaving_ = false;
};

// Buttons side by side that are all as wide as the longest of their labels needs, whatever the language.
class RectMaxSizeSetter : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override {
    f("labels", labels)("margin", margin)("narrowest", narrowest)("widest", widest);
  }
  void OnLateUpdate() override;

  std::vector<engine::Ref<engine::Label>> labels;  // each a child of its button
  float margin = 48;                               // on each side of a label
  float narrowest = 0;
  float widest = 460;  // a longer label gets smaller letters
};

}  // namespace shell
