// The language that the app keeps over its runs, and how the voices for it are named.
//
// The code under "app-language-code" decides. English is built in; the voices of every other language are downloaded
// under the LocalizationID that the list of offered languages gives, and those of a language that is not in it under
// "english".
#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/scene/fields.h"
#include "engine/scene/world.h"

namespace localization {

struct LocalizationLanguageData {
  std::string LanguageCode;    // "de"
  std::string LocalizationID;  // "german": how voice packs name it
  std::string LanguageName;
  void Fields(engine::FieldList& f) {
    f("LanguageCode", LanguageCode)("LocalizationID", LocalizationID)("LanguageName", LanguageName);
  }
};

// The asset "settings/available-localizations".
struct AvailableLocalizations {
  std::vector<LocalizationLanguageData> LocalizationsList;
  void Fields(engine::FieldList& f) { f("LocalizationsList", LocalizationsList); }
};

namespace LocalizationData {

inline engine::PerRun<std::vector<LocalizationLanguageData>> s_availableLocalizations;  // one for each code
inline engine::PerRun<std::string> s_deviceLanguageCode;  // for the whole run, whatever is chosen in it

std::string GetCurrentAppLanguageCode();
bool IsBuiltInLanguage(const std::string& languageCode);
bool IsDefaultLanguageSelected();  // its voices are built in

void UpdateAvailableLocalizations(const AvailableLocalizations& availableLocalizations);
bool IsLocalizationAvailable(const std::string& languageCode);
std::string GetLocalizationID(const std::string& languageCode);
std::string GetCurrentLocalizationID();
std::string GetLanguageCodeFromLocalizationID(const std::string& localizationID);  // the first one; empty for none
std::set<std::string> GetLocalizationIDs();  // of all that are offered: many languages share one

}  // namespace LocalizationData
}  // namespace localization
