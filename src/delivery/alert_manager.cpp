/*
 * Shows alerts with translated texts and takes the answers to the callers' callbacks. Open counts
 * the alert and sets the shared flags before showing it; Close runs the chosen callback and then
 * lowers the count. The flags describe all alerts together, so they are reset when the last one
 * has closed. Dismissing an alert takes a way of its own, which must also end in Close.
 */
#include "delivery/alert_manager.h"

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "localization/localization_helper.h"
#include "toolkit/device/internet_manager.h"

namespace delivery::AlertManager {

using namespace engine;

constexpr float kSecondsBeforeNetworkIsCheckedAgain = 2;

static std::string GetLocalizedText(const std::string& term) {
  Log("ASKING FOR TERM " + term);
  return localization::LocalizationHelper::GetTranslationFromTerm(term);
}
static std::string GetLocalizedAlertText(const std::string& key) { return GetLocalizedText(key + "-text"); }
// The endings add up: "no-internet" becomes the term "no-internet-title-text".
static std::string GetLocalizedTitle(const std::string& key) { return GetLocalizedAlertText(key + "-title"); }
static std::string GetLocalizedMessage(const std::string& key) { return GetLocalizedAlertText(key + "-message"); }

static PerRun<int> s_openAlerts{0};

// The flags change with the last one: another may wait behind it, and what an answer starts may open the next.
static void Close(const Callback<>& action, bool byButton) {
  struct Closing {
    const bool byButton;
    // Runs after action() has returned. If the action opens another alert, the count goes from 1
    // to 2 and back to 1 here, so the flags stay as the new alert set them.
    ~Closing() {
      if (--*s_openAlerts > 0) return;
      *s_isPopUpActive = false;
      *s_alertButtonPressed = byButton;
    }
  } closing{byButton};
  action();
}

static void Open(Alert alert, Callback<> positiveAction, Callback<> negativeAction, Callback<> dismissed,
                 bool tellsButton = true) {
  ++*s_openAlerts;
  *s_isPopUpActive = true;
  *s_alertButtonPressed = false;
  // Captures copies, because the answer comes after Open has returned and its parameters are gone.
  alert.whenAnswered = [=](AlertAnswer answer) {
    // Close is not called here: dismissed has to do it, or the count would never return to zero
    // and s_isPopUpActive would stay true.
    if (answer == AlertAnswer::Dismissed) return dismissed();
    const bool yes = answer == AlertAnswer::Positive;
    if (tellsButton) Log(std::string("[AlertManager]: ") + (yes ? "positive" : "negative") + " button pressed");
    Close(yes ? positiveAction : negativeAction, true);
  };
  ShowAlert(std::move(alert));
}

// For alerts with a single button. Pressing it and dismissing the alert run the same action; the
// difference is that s_alertButtonPressed ends up true for the button and false for the dismissal.
// There is no negative button, hence the empty negative action.
static void OpenWithOk(std::string title, std::string message, const Callback<>& action, bool tellsButton = true) {
  Open({.title = std::move(title), .message = std::move(message), .positive = GetLocalizedAlertText("ok")}, action, {},
       {nullptr,
        [action] {
          Log("[AlertManager]: alert dismissed");
          Close(action, false);
        }},
       tellsButton);
}

void ShowInsufficientStorageAlert(Callback<> positiveAction) {
  Log("[AlertManager]: SHOW INSUFFICIENT STORAGE ALERT");
  OpenWithOk(GetLocalizedTitle("insufficient-storage"), GetLocalizedMessage("insufficient-storage"), positiveAction);
}

void ShowNoInternetAlert(Callback<> positiveAction) {
  OpenWithOk(GetLocalizedTitle("no-internet"), GetLocalizedMessage("no-internet"), positiveAction);
}

void ShowDownloadFailedAlert(Callback<> positiveAction) {
  Log("[AlertManager]: SHOW DOWNLOAD FAILED ALERT");
  // The last argument keeps the button press out of the log.
  OpenWithOk(GetLocalizedAlertText("error"), GetLocalizedAlertText("something-went-wrong"), positiveAction, false);
}

// The alert still counts as open during the wait, since Close comes at the end, so s_isPopUpActive
// stays true for these two seconds. The callbacks are taken by value to last until then.
static Task<> OnNoInternetAlertDismissed(Callback<> positiveAction, Callback<> negativeAction) {
  Log("[ALERT MANAGER] OnNoInternetAlertDismissed");
  co_await Seconds(kSecondsBeforeNetworkIsCheckedAgain);
  const Callback<> askAgain(nullptr, [=] { ShowNoInternetAlert(positiveAction, negativeAction); });
  // With a working network the dismissal counts as a retry. Otherwise the same alert opens again
  // from inside Close, before the count is lowered, so the pop-up flag does not drop between the
  // two.
  Close(toolkit::InternetManager::IsInternetWorking() ? positiveAction : askAgain, false);
}

// Retry runs positiveAction at once, without looking at the network, and the other button runs
// negativeAction. Dismissing the alert is neither: it waits, checks the network and may ask again.
void ShowNoInternetAlert(Callback<> positiveAction, Callback<> negativeAction) {
  Log("[AlertManager]: SHOW NO INTERNET ALERT");
  Open({.title = GetLocalizedTitle("no-internet"),
        .message = GetLocalizedMessage("no-internet"),
        .positive = GetLocalizedAlertText("retry"),
        .negative = GetLocalizedAlertText("ok")},
       positiveAction, negativeAction,
       {nullptr, [=] { Detached([=] { return OnNoInternetAlertDismissed(positiveAction, negativeAction); }); }});
}

}  // namespace delivery::AlertManager
