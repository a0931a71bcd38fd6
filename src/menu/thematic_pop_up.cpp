#include "menu/thematic_pop_up.h"

#include "engine/machine/store.h"
#include "engine/scene/audio.h"
#include "localization/localization_helper.h"

namespace menu {

using namespace engine;

static const Registered<ThematicPopUp> kThematicPopUp("menu/ThematicPopUp");

void ThematicPopUp::Fields(FieldList& f) {
  toolkit::ModalPanel::Fields(f);
  f("blackoutButton", _blackoutButton)("acceptButton", _acceptButton)("declineButton", _declineButton);
  f("closeButton", _closeButton)("animation", _animation)("headerTitleLocalize", _headerTitleLocalize);
  f("bottomTextLocalize", _bottomTextLocalize)("localizationTerms", _localizationTerms)("popUpMusic", _popUpMusic);
  f("clickSound", _clickSound)("rigAnimationName", _rigAnimationName)("popUpKey", _popUpKey);
}

static std::string ShownKey(const std::string& popUpKey) { return "thematic-pop-up-shown-" + popUpKey; }

bool ThematicPopUp::IsPopUpHasBeenShownAtLeastOnce(const std::string& popUpKey) {
  return preferences::Has(ShownKey(popUpKey));
}
void ThematicPopUp::SaveAsShownAtLeastOnce() { preferences::SetInt(ShownKey(_popUpKey), 1); }

void ThematicPopUp::OnCreated() {
  toolkit::ModalPanel::OnCreated();
  if (!*Instance) *Instance = this;
  if (!IsPopUpHasBeenShownAtLeastOnce()) toolkit::ThematicMode::DeleteChoice();
}

void ThematicPopUp::Init() {
  if (HasChoice()) return DisablePopUp();
  _blackoutButton->onClick.Add(this, &ThematicPopUp::Close);
  _closeButton->onClick.Add(this, &ThematicPopUp::Close);
  _acceptButton->onClick.Add({this, [this] {
                                SaveChoice(true);
                                HidePopup(*OnAcceptButtonClicked);
                              }});
  _declineButton->onClick.Add({this, [this] {
                                 SaveChoice(false);
                                 HidePopup();
                               }});
  if (*s_shown) return;
  if (!IsPopUpHasBeenShownAtLeastOnce()) SaveAsShownAtLeastOnce();
  ShowPopup();
}

void ThematicPopUp::OnShowing() {
  _animation->onEnd.Add(this, &ThematicPopUp::OnAnimationCompleted);
  _animation->Play(0, _rigAnimationName, kLoop);
  PlayPanelAudio();
  UpdateLocale();
  *s_shown = true;
  (*OnPopUpActivatedAction)();
}

void ThematicPopUp::OnHiding() {
  _animation->onEnd.Remove(this, &ThematicPopUp::OnAnimationCompleted);
  StopPanelAudio();
  if (_clickSound) WorldSounds().Play(_clickSound);
  (*OnPopUpClosedAction)();
}

void ThematicPopUp::OnAnimationCompleted(const FigurePlay&) {
  PlayPanelAudio();
  _animation->scale.x *= -1;  // he shows what stands on his one side and on the other in turn
}

void ThematicPopUp::PlayPanelAudio() {
  StopPanelAudio();
  if (_popUpMusic) _popUpSound = WorldSounds().Play(_popUpMusic);
}

void ThematicPopUp::StopPanelAudio() { WorldSounds().Stop(std::exchange(_popUpSound, s_noSound)); }

void ThematicPopUp::UpdateLocale() {
  const ThematicPopUpLocalizationTerms& terms = _localizationTerms->PopupLocalizationTerms;
  using localization::LocalizationHelper::LocalizeText;
  LocalizeText(_headerTitleLocalize, terms.HeaderTitleText, terms.HeaderFontTerm);
  LocalizeText(_bottomTextLocalize, terms.BottomTitleText, terms.BottomFontTerm);
}

}  // namespace menu
