// The languages of the app, the one it shows now, and the words in each.
//
//   Languages::SetCurrent("German");   // all texts on screen change
//   Languages::Translate("error-text");
//
// The languages stand in content/texts/languages.json, the words in content/texts/terms.json, those of the parents' area
// in for-parents.json. A language is found by its name or code in any common form: "pt-BR", "Portuguese-Brazil",
// "Portuguese (Brazil)"; "de-AT" finds German.
//
// There are three languages that need not be the same: Languages::Current() is the one on screen;
// LocalizationData::GetCurrentAppLanguageCode() the one that was chosen and stored, which voices follow; and
// LocalizationData's s_deviceLanguageCode that of the device.
#pragma once

#include <string>
#include <vector>

#include "engine/base/json.h"

namespace localization {

struct Language {
  std::string name;     // "Portuguese-Brazil"
  std::string code;     // "pt-BR"
  std::string ownName;  // "Português (Brasil)"
  bool ReadsFromTheRight() const { return code == "ar" || code == "he"; }
};

// A text that follows the language.
struct LocalizedString {
  std::string term;
  std::string Text() const;  // in the language of this moment
};

namespace Languages {

std::vector<Language> All();                     // in order, without the disabled ones
const Language& Current();                       // English at first
bool SetCurrent(const std::string& nameOrCode);  // an unknown one changes nothing, but for a line in the log
std::string CodeOf(const std::string& name);     // empty when it is unknown
std::string OfDevice();                          // the name of one of these, or "SerboCroatian", "Unknown"

// In the given language, else the current one. English where a language lacks it; empty when nobody knows the term.
std::string Translate(const std::string& term, const std::string& code = "");

}  // namespace Languages

// A table of content/texts/, read once.
const engine::Json& TextTable(const std::string& name);
std::string InCurrentLanguage(const engine::Json& texts);  // {"en": "Open", "de": "Öffnen"}; English where it lacks one

}  // namespace localization
