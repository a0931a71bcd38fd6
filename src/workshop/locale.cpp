#include "workshop/locale.h"

#include <array>
#include <cctype>

#include "engine/base/log.h"
#include "engine/base/words.h"
#include "engine/machine/content.h"
#include "engine/machine/store.h"
#include "localization/languages.h"
#include "toolkit/device/native_bindings.h"

namespace workshop {

using namespace engine;

static const Registered<LocaleHelper> kLocaleHelper("workshop/LocaleHelper");
static const Registered<LocaleSample> kLocaleSample("workshop/LocaleSample");

// ---- folders by the device's tag

const std::vector<std::pair<std::string, std::string>> Locale::ShortCodeOfLanguage = {
    {"ar", "Arabic"},
    {"bg", "Bulgarian"},
    {"ca", "Catalan"},
    {"cs", "Czech"},
    {"da", "Danish"},
    {"nl", "Dutch"},
    {"en", "English"},
    {"et", "Estonian"},
    {"fil", "Fillipino"},
    {"fi", "Finnish"},
    {"fr", "French"},
    {"de", "German"},
    {"el", "Greek"},
    {"iw", "Hebrew"},
    {"he", "Hebrew"},
    {"hi", "Hindi"},
    {"id", "Indonesian"},
    {"in", "Indonesian"},
    {"it", "Italian"},
    {"ja", "Japanese"},
    {"ko", "Korean"},
    {"lv", "Latvian"},
    {"lt", "Lithuanian"},
    {"ms", "Malay"},
    {"nb", "Norwegian"},
    {"pl", "Polish"},
    {"pt", "Portuguese"},
    {"pt-BR", "Portuguese-Brazil"},
    {"ro", "Romanian"},
    {"ru", "Russian"},
    {"hr", "Croatian"},
    {"sk", "Slovak"},
    {"es", "Spanish"},
    {"sv", "Swedish"},
    {"sr", "Serbian"},
    {"th", "Thai"},
    {"tr", "Turkish"},
    {"uk", "Ukrainian"},
    {"vi", "Vietnamese"},
    {"zh", "Chinese-Simplified"},
    {"zh-Hans", "Chinese-Simplified"},
    {"zh-Hant", "Chinese-Traditional"},
    {"hu", "Hungarian"},
};

namespace {
const std::string kShortCodeKey = "shord-code";
}  // namespace

std::string Locale::GetShortCode() {
  if (preferences::Has(kShortCodeKey)) return preferences::Text(kShortCodeKey);
  const std::string tag = GetDeviceShortCode();
  for (const char* longer : {"zh-Hans", "zh-Hant", "pt-BR", "fil"})
    if (tag.find(longer) != std::string::npos) return longer;
  return tag.substr(0, 2);
}

std::string Locale::GetDeviceShortCode() { return toolkit::MyNativeBindings::GetPrefferedLanguage(); }

void Locale::SetShortCode(const std::string& code) { preferences::SetText(kShortCodeKey, code); }

std::string Locale::CurrentLanguage() {
  const std::string shortCode = GetShortCode();
  for (const auto& [code, name] : ShortCodeOfLanguage)
    if (code == shortCode) return LowerCase(name);
  return LowerCase(defaultLanguage);
}

std::string Locale::LocalizedPathForResources(const std::string& nameOfFile) {
  const std::string path = "localization/" + CurrentLanguage() + "/" + nameOfFile;
  const bool isThere = HasContent(path + ".svg") || HasContent(path + ".png");
  return isThere ? path : "localization/" + defaultLanguage + "/" + nameOfFile;
}

// ---- languages by the device's tag

namespace {

// In the order of SupportedLanguage.
struct TaggedLanguage {
  const char* name;
  std::vector<std::string> tags;
  const char* languageName = name;  // as Languages knows it
};
const std::array<TaggedLanguage, 43> kTaggedLanguages = {{
    {"EnglishUS", {"en-US"}, "English (United States)"},
    {"Russian", {"ru"}},
    {"Arabic", {"ar"}},
    {"Bulgarian", {"bg"}},
    {"Catalan", {"ca"}},
    {"ChineseSimplified", {"zh-Hans"}, "Chinese (Simplified)"},
    {"ChineseTraditional", {"zh-Hant"}, "Chinese (Traditional)"},
    {"Croatian", {"hr"}},
    {"Czech", {"cs"}},
    {"Danish", {"da"}},
    {"Dutch", {"nl"}},
    {"EnglishUK", {"en-GB"}, "English (United Kingdom)"},
    {"Estonian", {"et"}},
    {"Filipino", {"fil"}},
    {"Finnish", {"fi"}},
    {"French", {"fr"}},
    {"German", {"de"}},
    {"Greek", {"el"}},
    {"Hebrew", {"he"}},
    {"Hindi", {"hi"}},
    {"Hungarian", {"hu"}},
    {"Indonesian", {"id"}},
    {"Italian", {"it"}},
    {"Japanese", {"ja"}},
    {"Korean", {"ko"}},
    {"Latvian", {"lv"}},
    {"Lithuanian", {"lt"}},
    {"Malay", {"ms"}},
    {"Norwegian", {"no", "nb"}},
    {"Polish", {"pl"}},
    {"PortuguesePT", {"pt", "pt-PT"}, "Portuguese (Portugal)"},
    {"PortugueseBR", {"pt-BR"}, "Portuguese (Brazil)"},
    {"Romanian", {"ro"}},
    {"Serbian", {"sr"}},
    {"Slovak", {"sk"}},
    {"Slovenian", {"sl"}},
    {"Spanish", {"es"}},
    {"Swedish", {"sv"}},
    {"Thai", {"th"}},
    {"Turkish", {"tr"}},
    {"Ukrainian", {"uk"}},
    {"Vietnamese", {"vi"}},
    {"Undefined", {}, "English (United States)"},
}};

bool BeginsWith(const std::string& deviceTag, const std::string& tag) {
  const bool isWhole =
      deviceTag.size() == tag.size() || (deviceTag.size() > tag.size() && deviceTag[tag.size()] == '-');
  return isWhole && LowerCase(deviceTag).starts_with(LowerCase(tag));
}

}  // namespace

void LocaleHelper::OnStart() {
  const SupportedLanguage language = GetSupportedLanguage();
  Log(std::string("!!!Language Detected: ") + kTaggedLanguages[static_cast<std::size_t>(language)].name);
  SetPackageLocalizationLanguage(language);
}

// The longest tag that the device's begins with: "pt-BR" and not "pt", "ru" for "ru-RU", and never "ar" for "es-AR".
SupportedLanguage LocaleHelper::GetSupportedLanguage() {
  const std::string device = toolkit::MyNativeBindings::GetPrefferedLanguage();
  Log("!!!MyNativeBindings.GetPrefferedLanguage(): " + device);
  auto best = SupportedLanguage::EnglishUS;
  std::string key;
  for (std::size_t i = 0; i < kTaggedLanguages.size(); ++i)
    for (const std::string& tag : kTaggedLanguages[i].tags)
      if (tag.size() > key.size() && BeginsWith(device, tag)) key = tag, best = static_cast<SupportedLanguage>(i);
  if (!key.empty()) Log("key: " + key + " : " + device);
  return best;
}

void LocaleHelper::SetPackageLocalizationLanguage(SupportedLanguage language) {
  localization::Languages::SetCurrent(GetLanguageName(language));
  Log("The app's language is " + localization::Languages::Current().name);
}

std::string LocaleHelper::GetLanguageName(SupportedLanguage language) {
  const auto index = static_cast<std::size_t>(language);
  return kTaggedLanguages[index < kTaggedLanguages.size() ? index : 0].languageName;
}

// ---- the sample

void LocaleSample::Fields(FieldList& f) {
  f("tempImage", tempImage);
  f.Does("OnButtonPressed", &LocaleSample::OnButtonPressed);
}

void LocaleSample::OnButtonPressed(const std::string& code) {
  Locale::SetShortCode(code);
  const std::string path = Locale::LocalizedPathForResources("parental_gate_title");
  Log(path);
  tempImage->picture = LoadAsset<Picture>(path);
}

}  // namespace workshop
