#include "shell/update_app_popup_service.h"

#include "engine/base/log.h"
#include "engine/run.h"
#include "parents/parental_gate_math.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/scene/escape_button_click_handler.h"

namespace shell {

using namespace engine;
using parents::ParentalGateMath;
using toolkit::EscapeButtonClickHandler;

static const Registered<UpdateAppPopupService> kUpdateAppPopupService("shell/UpdateAppPopupService");

constexpr float kSecondsBeforeTheAppCloses = 0.3f;

Task<bool> MathParentalGateService::ShowAsync() {
  const auto gate = *ParentalGateMath::instance;
  if (!gate) {
    LogWarning("There is no parental gate: the store stays closed");
    co_return false;
  }
  const Completion<bool> isPassed;
  gate->Show([isPassed] { isPassed.Set(true); }, [isPassed] { isPassed.Set(false); }, true);
  co_return co_await isPassed;
}

Task<> UpdateAppPopupService::ShowAsync(UpdateType updateType, std::shared_ptr<const UpdateAppData> data) {
  _updateAppData = std::move(data);
  _isForce = updateType == UpdateType::Force;
  _popupView = Object().Get<UpdateAppPopupView>();
  _popupView->OnUpdatePressed().Add(this, &UpdateAppPopupService::TryGoToAppStore);
  _popupView->OnLaterPressed().Add(this, &UpdateAppPopupService::HidePopup);
  _popupView->OnClosePressed().Add(this, &UpdateAppPopupService::DelayedCloseApp);
  _popupView->SetType(updateType);
  _popupView->SetLocalizationTerms(_updateAppData->_terms);
  co_await _popupView->ShowPopupAsync();
  EscapeButtonClickHandler::Subscribe({this, &UpdateAppPopupService::OnBackKey});
}

Task<> UpdateAppPopupService::WaitForPopupHideAsync() { co_await _popupIterationComplete; }

Task<> UpdateAppPopupService::TryGoToAppStore() {
  if (!co_await MathParentalGateService::ShowAsync()) co_return;
  if (const std::string link = _updateAppData->GetStoreLink(); !link.empty()) toolkit::MyNativeBindings::OpenURL(link);
}

// The gate before it has a use of its own for this key.
void UpdateAppPopupService::OnBackKey() {
  if (const auto gate = *ParentalGateMath::instance; gate && gate->isPopupShown) return;
  _isForce ? DelayedCloseApp() : HidePopup();
}

Task<> UpdateAppPopupService::HidePopup() {
  if (std::exchange(isLeaving_, true)) co_return;
  EscapeButtonClickHandler::Unsubscribe({this, &UpdateAppPopupService::OnBackKey});
  co_await _popupView->HidePopupAsync();
  Destroy(Object());
  _popupIterationComplete.Set();
}

Task<> UpdateAppPopupService::DelayedCloseApp() {
  if (std::exchange(isLeaving_, true)) co_return;
  co_await Seconds(kSecondsBeforeTheAppCloses);
  Quit();
}

}  // namespace shell
