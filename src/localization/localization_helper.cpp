#include "localization/localization_helper.h"

#include "engine/base/log.h"
#include "engine/machine/store.h"
#include "localization/languages_selector.h"
#include "localization/localization_data.h"

namespace localization::LocalizationHelper {

using namespace engine;
using namespace LocalizationData;

namespace {
PerRun<bool> s_subscribedToLanguageSelector{false};

std::string UsageKey(const std::string& languageCode) { return "language-selector-used-code-" + languageCode; }
}  // namespace

void SetupAppLanguage(bool isFirstLaunch) {
  *s_deviceLanguageCode = Languages::Current().code;
  if (!isFirstLaunch) return ReturnLastUsedAppLanguageCode();
  Log("First install, so updating app language to device language");
  UpdateSavedAppLanguageCode();
}

void UpdateSavedAppLanguageCode() { preferences::SetText("app-language-code", Languages::Current().code); }

void ReturnLastUsedAppLanguageCode() { Languages::SetCurrent(GetCurrentAppLanguageCode()); }

void SubscribeToLanguageSelector() {
  if (std::exchange(*s_subscribedToLanguageSelector, true)) return;
  LanguagesSelector::s_onLanguageSelected->Add({nullptr, &OnLanguageSelected});
}

void OnLanguageSelected() {
  RegisterLanguageSelectorUsage(*s_deviceLanguageCode);  // on such a device somebody has chosen by hand
  UpdateSavedAppLanguageCode();
}

void RegisterLanguageSelectorUsage(const std::string& languageCode) { preferences::SetInt(UsageKey(languageCode), 1); }

bool IfLanguageSelectorUsedForThisLanguage(const std::string& languageCode) {
  return preferences::Has(UsageKey(languageCode));
}

LocalizedString GetCategoryTitleTerm(const std::string& categoryKey) { return {"categories/" + categoryKey}; }

std::string GetTranslationFromTerm(const std::string& term) { return Languages::Translate(term); }

void LocalizeText(Ref<Localize> localize, const std::string& textTerm, const std::string& fontTerm) {
  localize->alwaysForces = localize->localizesWhenCreated = false;
  localize->term = textTerm;
  if (!fontTerm.empty()) localize->fontTerm = fontTerm;
  localize->LocalizeNow();
}

}  // namespace localization::LocalizationHelper
