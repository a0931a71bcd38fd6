// The language in which games speak.
#pragma once

#include <string>
#include <vector>

#include "engine/fields.h"
#include "engine/store.h"
#include "engine/world.h"

namespace localization {

struct LocalizationLanguageData {
  std::string LanguageCode;    // "de"
  std::string LocalizationID;  // "german": how voice packs name it
  std::string LanguageName;
  void Fields(engine::FieldList& f) {
    f("LanguageCode", LanguageCode)("LocalizationID", LocalizationID)("LanguageName", LanguageName);
  }
};

namespace LocalizationData {

inline engine::PerRun<std::vector<LocalizationLanguageData>> s_availableLocalizations;

inline std::string GetCurrentAppLanguageCode() { return engine::preferences::Text("app-language-code", "en"); }

inline bool IsDefaultLanguageSelected() {  // its voices are built in
  const std::string code = GetCurrentAppLanguageCode();
  return code == "en" || code == "en-GB";
}

inline std::string GetCurrentLocalizationID() {
  for (const auto& language : *s_availableLocalizations)
    if (language.LanguageCode == GetCurrentAppLanguageCode()) return language.LocalizationID;
  return "english";
}

}  // namespace LocalizationData
}  // namespace localization
