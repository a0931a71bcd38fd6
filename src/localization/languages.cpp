#include "localization/languages.h"

#include <algorithm>
#include <map>

#include "engine/base/log.h"
#include "engine/base/words.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/scene/world.h"
#include "localization/localize.h"

namespace localization {

using namespace engine;

namespace {

struct ListedLanguage : Language {
  std::vector<std::string> otherNames;  // and codes, by which devices and older tables call it
  bool isDisabled = false;              // can be shown, but is not offered
};

const std::vector<ListedLanguage>& Listed() {
  static PerRun<std::vector<ListedLanguage>> languages;
  if (languages->empty()) {
    for (const Json& row : TextTable("languages").Items()) {
      ListedLanguage one{
          {row["name"].Text(), row["code"].Text(), row["ownName"].Text()}, {}, row.FlagOr("disabled", false)};
      if (row.Has("otherNames"))
        for (const Json& name : row["otherNames"].Items()) one.otherNames.push_back(name.Text());
      languages->push_back(std::move(one));
    }
  }
  return *languages;
}

// "Portuguese (Brazil)", "Portuguese-Brazil" and "PortugueseBrazil" are the same.
bool IsSameName(const std::string& a, const std::string& b) {
  const auto letters = [](std::string text) {
    std::erase_if(text, [](char c) { return c == ' ' || c == '-' || c == '_' || c == '(' || c == ')'; });
    return LowerCase(std::move(text));
  };
  return letters(a) == letters(b);
}

const Language* FindLanguage(std::string nameOrCode) {
  for (;;) {
    for (const ListedLanguage& one : Listed()) {
      const auto isIt = [&](const std::string& name) { return IsSameName(name, nameOrCode); };
      if (isIt(one.code) || isIt(one.name) || std::any_of(one.otherNames.begin(), one.otherNames.end(), isIt))
        return &one;
    }
    const auto region = nameOrCode.find_last_of("-_");  // "de-AT"
    if (region == std::string::npos) return nullptr;
    nameOrCode.resize(region);
  }
}

PerRun<std::string> g_currentCode{"en"};

}  // namespace

std::string LocalizedString::Text() const { return Languages::Translate(term); }

std::vector<Language> Languages::All() {
  std::vector<Language> offered;
  for (const ListedLanguage& one : Listed())
    if (!one.isDisabled) offered.push_back(one);
  return offered;
}

const Language& Languages::Current() { return *FindLanguage(*g_currentCode); }

bool Languages::SetCurrent(const std::string& nameOrCode) {
  const Language* const found = FindLanguage(nameOrCode);
  if (!found) {
    LogWarning("The app has no language \"" + nameOrCode + "\"");
    return false;
  }
  if (found->code == *g_currentCode) return true;
  *g_currentCode = found->code;
  for (const auto& root : World::Now().Roots())
    for (const auto& text : root->GetBelow<Localize>()) text->FollowLanguage();
  return true;
}

std::string Languages::CodeOf(const std::string& name) {
  const Language* const found = FindLanguage(name);
  return found ? found->code : "";
}

std::string Languages::OfDevice() {
  const DeviceFacts& device = Device();
  const Language* found = FindLanguage(device.languageTag);
  if (!found) found = FindLanguage(device.languageName);
  return found ? found->name : device.languageName;
}

std::string Languages::Translate(const std::string& term, const std::string& code) {
  const Json& texts = TextTable(TextTable("terms").Has(term) ? "terms" : "for-parents")[term];
  if (texts.IsText()) return Translate(texts.Text(), code);  // the same as another term
  const std::string& language = code.empty() ? *g_currentCode : code;
  for (const std::string& one : {language, language.substr(0, language.find('-')), std::string("en")})
    if (texts.Has(one)) return texts[one].Text();
  return "";
}

const Json& TextTable(const std::string& name) {
  static PerRun<std::map<std::string, Json>> tables;
  const auto [table, isNew] = tables->try_emplace(name);
  if (isNew) table->second = ReadContentAsJson("texts/" + name + ".json");
  return table->second;
}

std::string InCurrentLanguage(const Json& texts) { return texts.TextOr(Languages::Current().code, texts["en"].Text()); }

}  // namespace localization
