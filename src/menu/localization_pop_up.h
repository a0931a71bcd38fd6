// Offers the device's language while the app runs in another one. The template is "templates/LanguageOffer":
//
//   if (IsLocalizationPopUpRequiredToShow())
//     Copy(*LoadAsset<Template>("templates/LanguageOffer")).Get<LocalizationPopUpController>()->Show();
//
// An answer is kept for this device language, so that it is asked once. Closing it keeps nothing.
#pragma once

#include "engine/scene/world.h"
#include "engine/screen/controls.h"
#include "toolkit/screen/modal_panel.h"

namespace menu {

bool IsLocalizationPopUpRequiredToShow();  // tells the reason in the log

class LocalizationPopUpView : public toolkit::ModalPanel {
 public:
  void Fields(engine::FieldList& f) override;
  void DisablePopUp() { panel->Object().SetActive(false); }

  engine::Ref<engine::Label> _headerTitleLine1, _headerTitleLine2;

 protected:
  void OnShowing() override;
  void OnHiding() override;
};

class LocalizationPopUpController : public engine::Component {
 public:
  static inline engine::PerRun<engine::Callback<>> OnAcceptButtonClicked;   // once it is hidden after an accept
  static inline engine::PerRun<engine::Callback<>> OnPopUpActivatedAction;  // as it starts to show
  static inline engine::PerRun<engine::Callback<>> OnPopUpClosedAction;     // as it starts to hide
  static inline engine::PerRun<bool> s_shownInThisSession{false};
  static constexpr int s_localizationPopUpChoiceAccepted = 1, s_localizationPopUpChoiceDeclined = 0;

  static std::string GetCurrentLanguagePopUpKey(const std::string& languageCode);
  static bool HasChoiceForThisLanguage(const std::string& languageCode);

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void Show() { _popUpView->ShowPopup(); }
  void OnPopUpChoiceSelected(bool isAccepted);
  void OnPopUpClosedWithoutChoice();

  engine::Ref<engine::Button> _blackoutButton, _acceptButton, _declineButton, _closeButton;
  engine::Ref<LocalizationPopUpView> _popUpView;
};

}  // namespace menu
