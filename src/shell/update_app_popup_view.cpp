#include "shell/update_app_popup_view.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/run.h"
#include "localization/localization_helper.h"
#include "parents/parental_gate_math.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/scene/escape_button_click_handler.h"

namespace shell {

using namespace engine;
using parents::ParentalGateMath;
using toolkit::EscapeButtonClickHandler;

static const Registered<UpdateAppPopupView> kUpdateAppPopupView("shell/UpdateAppPopupView");
static const Registered<RectMaxSizeSetter> kRectMaxSizeSetter("shell/RectMaxSizeSetter");

constexpr float kSecondsBeforeTheAppCloses = 0.3f;

void UpdateAppPopupView::Fields(FieldList& f) {
  f("_mainCanvas", _mainCanvas)("_updateNowButton", _updateNowButton)("_updateLaterButton", _updateLaterButton);
  f("_closeButton", _closeButton)("_mainTitleLocalize", _mainTitleLocalize);
  f("_secondTitleLocalize", _secondTitleLocalize)("_buttonUpdateLocalize", _buttonUpdateLocalize);
  f("_buttonLaterLocalize", _buttonLaterLocalize)("_buttonCloseLocalize", _buttonCloseLocalize);
  f("_tweenDuration", _tweenDuration);
}

Task<> UpdateAppPopupView::ShowAsync(UpdateType updateType, std::shared_ptr<const UpdateAppData> data) {
  _updateAppData = std::move(data);
  _isForce = updateType == UpdateType::Force;
  _closeButton->Object().SetActive(_isForce);
  _updateLaterButton->Object().SetActive(!_isForce);
  _updateNowButton->onClick.Add(this, &UpdateAppPopupView::OnUpdatePressed);
  _updateLaterButton->onClick.Add(this, &UpdateAppPopupView::OnLaterPressed);
  _closeButton->onClick.Add(this, &UpdateAppPopupView::OnClosePressed);
  UpdateLocale();
  _mainCanvas->alpha = 0;
  co_await FadeTo(_mainCanvas, 1, _tweenDuration);
  EscapeButtonClickHandler::Subscribe({this, &UpdateAppPopupView::OnBackKey});
}

Task<> UpdateAppPopupView::WaitForPopupHideAsync() { co_await _popupIterationComplete; }

void UpdateAppPopupView::UpdateLocale() {
  const PopupLocalizationTerms& terms = _updateAppData->_terms;
  const auto show = [&](Ref<localization::Localize> text, const std::string& term) {
    localization::LocalizationHelper::LocalizeText(text, term, terms.FontTerm);
  };
  show(_mainTitleLocalize, _isForce ? terms.MainTitleForceText : terms.MainTitleSoftText);
  show(_secondTitleLocalize, terms.SecondTitleText);
  show(_buttonUpdateLocalize, terms.ButtonNowText);
  show(_buttonLaterLocalize, terms.ButtonLaterText);
  show(_buttonCloseLocalize, terms.ButtonCloseText);
}

// It leads out of the app, so a grown-up has to do it.
void UpdateAppPopupView::OnUpdatePressed() {
  const auto gate = *ParentalGateMath::instance;
  if (!gate) return LogWarning("There is no parental gate: the store stays closed");
  gate->Show({this,
              [this] {
                if (const std::string link = _updateAppData->GetStoreLink(); !link.empty())
                  toolkit::MyNativeBindings::OpenURL(link);
              }},
             {}, true);
}

void UpdateAppPopupView::OnLaterPressed() {
  if (!std::exchange(isLeaving_, true)) HideAsync();
}

void UpdateAppPopupView::OnClosePressed() {
  if (!std::exchange(isLeaving_, true)) DelayedCloseAppAsync();
}

// The gate before it has a use of its own for this key.
void UpdateAppPopupView::OnBackKey() {
  if (const auto gate = *ParentalGateMath::instance; gate && gate->isPopupShown) return;
  _isForce ? OnClosePressed() : OnLaterPressed();
}

Task<> UpdateAppPopupView::HideAsync() {
  EscapeButtonClickHandler::Unsubscribe({this, &UpdateAppPopupView::OnBackKey});
  co_await FadeTo(_mainCanvas, 0, _tweenDuration);
  Destroy(Object());
  _popupIterationComplete.Set();
}

Task<> UpdateAppPopupView::DelayedCloseAppAsync() {
  co_await Seconds(kSecondsBeforeTheAppCloses);
  Quit();
}

void RectMaxSizeSetter::OnLateUpdate() {
  float width = 0;
  for (const auto& label : labels)
    if (label->Object().IsActive()) width = std::max(width, PreferredSize(label->Object()).x + 2 * margin);
  for (const auto& label : labels) {
    const auto button = label->Object().Parent()->Get<Rectangle>();
    if (const float now = std::clamp(width, narrowest, widest); button->SizeDelta().x != now)
      button->SetSizeDelta({now, button->SizeDelta().y});
  }
}

}  // namespace shell
