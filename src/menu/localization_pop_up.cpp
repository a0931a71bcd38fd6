#include "menu/localization_pop_up.h"

#include "engine/base/log.h"
#include "engine/base/words.h"
#include "engine/machine/store.h"
#include "localization/languages.h"
#include "localization/localization_data.h"
#include "localization/localization_helper.h"
#include "menu/ui_buttons.h"
#include "parents/shelf_canvas_controller.h"

namespace menu {

using namespace engine;

static const Registered<LocalizationPopUpView> kLocalizationPopUpView("menu/LocalizationPopUpView");
static const Registered<LocalizationPopUpController> kLocalizationPopUpController("menu/LocalizationPopUpController");

// ---- whether to ask

bool IsLocalizationPopUpRequiredToShow() {
  using namespace localization::LocalizationData;
  using localization::LocalizationHelper::IfLanguageSelectorUsedForThisLanguage;
  const std::string device = *s_deviceLanguageCode;
  const auto answer = [](bool isRequired, const std::string& reason) {
    Log("[LocalizationHelper] " + reason);
    return isRequired;
  };
  if (IfLanguageSelectorUsedForThisLanguage(device))
    return answer(false, "Language selector used for this language, so no need to show localization pop up");
  if (*LocalizationPopUpController::s_shownInThisSession)
    return answer(false, "Localization pop up already shown in this session, so no need to show again");
  if (!IsLocalizationAvailable(device))
    return answer(false, "Device language is not supported in the app, so no need to show localization pop up");
  if (device == GetCurrentAppLanguageCode())
    return answer(false, "Device language is the same as in the app, so no need to show localization pop up");
  if (LocalizationPopUpController::HasChoiceForThisLanguage(device))
    return answer(false, "User already made a choice for this language, so no need to show localization pop up");
  return answer(true, "No choice registered for this language, so show localization pop up");
}

// ---- the panel

void LocalizationPopUpView::Fields(FieldList& f) {
  ModalPanel::Fields(f);
  f("headerTitleLine1", _headerTitleLine1)("headerTitleLine2", _headerTitleLine2);
}

void LocalizationPopUpView::OnShowing() {
  *LocalizationPopUpController::s_shownInThisSession = true;
  (*LocalizationPopUpController::OnPopUpActivatedAction)();
}

void LocalizationPopUpView::OnHiding() {
  if (const auto buttons = *menu::UIButtons::Instance) buttons->PlayClickSound();
  (*LocalizationPopUpController::OnPopUpClosedAction)();
}

// ---- the answers

void LocalizationPopUpController::Fields(FieldList& f) {
  f("blackoutButton", _blackoutButton)("acceptButton", _acceptButton)("declineButton", _declineButton);
  f("closeButton", _closeButton)("popUpView", _popUpView);
}

void LocalizationPopUpController::OnCreated() {
  _blackoutButton->onClick.Add(this, &LocalizationPopUpController::OnPopUpClosedWithoutChoice);
  _closeButton->onClick.Add(this, &LocalizationPopUpController::OnPopUpClosedWithoutChoice);
  _acceptButton->onClick.Add({this, [this] { OnPopUpChoiceSelected(true); }});
  _declineButton->onClick.Add({this, [this] { OnPopUpChoiceSelected(false); }});
}

void LocalizationPopUpController::OnPopUpChoiceSelected(bool isAccepted) {
  const std::string device = *localization::LocalizationData::s_deviceLanguageCode;
  preferences::SetInt("loc-choice-for-" + GetCurrentLanguagePopUpKey(device),
                      isAccepted ? s_localizationPopUpChoiceAccepted : s_localizationPopUpChoiceDeclined);
  if (isAccepted) {
    localization::Languages::SetCurrent(device);
    _popUpView->HidePopup(*OnAcceptButtonClicked);
    if (const auto shelf = *parents::ShelfCanvasController::instance) {  // its apps have other names now
      shelf->HideShelf();
      shelf->TryShowShelf();
    }
  } else {
    _popUpView->HidePopup();
    localization::LocalizationHelper::ReturnLastUsedAppLanguageCode();
  }
  localization::LocalizationHelper::UpdateSavedAppLanguageCode();
}

void LocalizationPopUpController::OnPopUpClosedWithoutChoice() {
  _popUpView->HidePopup();
  localization::LocalizationHelper::ReturnLastUsedAppLanguageCode();
}

std::string LocalizationPopUpController::GetCurrentLanguagePopUpKey(const std::string& languageCode) {
  return LowerCase("loc_pop_up_" + languageCode);
}

bool LocalizationPopUpController::HasChoiceForThisLanguage(const std::string& languageCode) {
  return preferences::Has("loc-choice-for-" + GetCurrentLanguagePopUpKey(languageCode));
}

}  // namespace menu
