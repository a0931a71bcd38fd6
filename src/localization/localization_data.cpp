#include "localization/localization_data.h"

#include <algorithm>

#include "engine/machine/store.h"

namespace localization::LocalizationData {

namespace {
const LocalizationLanguageData* FindOffered(std::string LocalizationLanguageData::* column, const std::string& text) {
  const auto& all = *s_availableLocalizations;
  const auto found = std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.*column == text; });
  return found == all.end() ? nullptr : &*found;
}
}  // namespace

std::string GetCurrentAppLanguageCode() { return engine::preferences::Text("app-language-code", "en"); }

bool IsBuiltInLanguage(const std::string& languageCode) { return languageCode == "en" || languageCode == "en-GB"; }

bool IsDefaultLanguageSelected() { return IsBuiltInLanguage(GetCurrentAppLanguageCode()); }

void UpdateAvailableLocalizations(const AvailableLocalizations& availableLocalizations) {
  auto& offered = *s_availableLocalizations;
  offered.clear();
  for (const LocalizationLanguageData& language : availableLocalizations.LocalizationsList) {
    const auto sameCode = [&](const auto& one) { return one.LanguageCode == language.LanguageCode; };
    const auto earlier = std::find_if(offered.begin(), offered.end(), sameCode);
    earlier == offered.end() ? offered.push_back(language) : void(*earlier = language);
  }
}

bool IsLocalizationAvailable(const std::string& languageCode) {
  return FindOffered(&LocalizationLanguageData::LanguageCode, languageCode);
}

std::string GetLocalizationID(const std::string& languageCode) {
  const auto* language = FindOffered(&LocalizationLanguageData::LanguageCode, languageCode);
  return language ? language->LocalizationID : "english";
}
std::string GetCurrentLocalizationID() { return GetLocalizationID(GetCurrentAppLanguageCode()); }

std::string GetLanguageCodeFromLocalizationID(const std::string& localizationID) {
  const auto* language = FindOffered(&LocalizationLanguageData::LocalizationID, localizationID);
  return language ? language->LanguageCode : "";
}

std::set<std::string> GetLocalizationIDs() {
  std::set<std::string> ids;
  for (const LocalizationLanguageData& language : *s_availableLocalizations) ids.insert(language.LocalizationID);
  return ids;
}

}  // namespace localization::LocalizationData
