// Which language the app starts in, what it keeps of a choice, and whether it offers the device's language.
#pragma once

#include <string>

#include "localization/languages.h"
#include "localization/localize.h"

namespace localization::LocalizationHelper {

// At the start, when the session knows whether this is the first launch: then the device's language is taken and
// stored, later the stored one returns.
void SetupAppLanguage(bool isFirstLaunch);
void UpdateSavedAppLanguageCode();     // stores what is shown now
void ReturnLastUsedAppLanguageCode();  // shows what is stored

void SubscribeToLanguageSelector();  // once per run, however often it is called
void OnLanguageSelected();
void RegisterLanguageSelectorUsage(const std::string& languageCode);
bool IfLanguageSelectorUsedForThisLanguage(const std::string& languageCode);

LocalizedString GetCategoryTitleTerm(const std::string& categoryKey);
std::string GetTranslationFromTerm(const std::string& term);
void LocalizeText(engine::Ref<Localize> localize, const std::string& textTerm, const std::string& fontTerm);

}  // namespace localization::LocalizationHelper
