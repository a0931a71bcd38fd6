// The pop-up that offers a newer version of the app, as it looks. What its buttons do, update_app_popup_service.h knows.
#pragma once

#include <vector>

#include "engine/scene/tasks.h"
#include "engine/screen/controls.h"
#include "localization/localize.h"
#include "shell/update_app_data.h"

namespace shell {

class UpdateAppPopupView : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  auto& OnUpdatePressed() { return _updateNowButton->onClick; }
  auto& OnLaterPressed() { return _updateLaterButton->onClick; }
  auto& OnClosePressed() { return _closeButton->onClick; }

  void SetType(UpdateType updateType);
  void SetLocalizationTerms(const PopupLocalizationTerms& terms);
  engine::Task<> ShowPopupAsync();
  engine::Task<> HidePopupAsync();

 private:
  engine::Ref<engine::CanvasGroup> _mainCanvas;
  engine::Ref<engine::Button> _updateNowButton, _updateLaterButton, _closeButton;
  engine::Ref<localization::Localize> _mainTitleLocalize, _secondTitleLocalize, _buttonUpdateLocalize,
      _buttonLaterLocalize, _buttonCloseLocalize;
  float _tweenDuration = 0.2f;  // seconds
  bool _isForce = false;
};

// A button as wide as its label needs, or as it is told.
class HorizontalRectShrinker : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override {
    f("label", label)("margin", margin)("narrowest", narrowest)("widest", widest);
  }

  float PreferredHorizontalSize() const;
  void SetTargetHorizontalSize(float size);

  engine::Ref<engine::Label> label;
  float margin = 48;  // on each side of the label
  float narrowest = 0;
  float widest = 460;  // a longer label gets smaller letters
};

// Makes buttons side by side all as wide as the widest of them, whatever the language.
class RectMaxSizeSetter : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("buttonShrinkers", _buttonShrinkers); }
  void OnLateUpdate() override;

 private:
  std::vector<engine::Ref<HorizontalRectShrinker>> _buttonShrinkers;
};

}  // namespace shell
