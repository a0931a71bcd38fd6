// An older way to choose a language, from the device's language tag: folders of localized pictures by the language's
// name. Only scenes that hold these components use it.
//
// Instead of this the app uses localization/languages.h.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/screen/canvas_items.h"

namespace workshop {

namespace Locale {

inline const std::string defaultLanguage = "English";
extern const std::vector<std::pair<std::string, std::string>> ShortCodeOfLanguage;  // "de": "German"

std::string GetShortCode();        // the stored one, else the device's
std::string GetDeviceShortCode();  // the whole tag
void SetShortCode(const std::string& code);
std::string CurrentLanguage();                                         // "german"
std::string LocalizedPathForResources(const std::string& nameOfFile);  // of a picture: English where there is none

}  // namespace Locale

enum class SupportedLanguage {
  EnglishUS,
  Russian,
  Arabic,
  Bulgarian,
  Catalan,
  ChineseSimplified,
  ChineseTraditional,
  Croatian,
  Czech,
  Danish,
  Dutch,
  EnglishUK,
  Estonian,
  Filipino,
  Finnish,
  French,
  German,
  Greek,
  Hebrew,
  Hindi,
  Hungarian,
  Indonesian,
  Italian,
  Japanese,
  Korean,
  Latvian,
  Lithuanian,
  Malay,
  Norwegian,
  Polish,
  PortuguesePT,
  PortugueseBR,
  Romanian,
  Serbian,
  Slovak,
  Slovenian,
  Spanish,
  Swedish,
  Thai,
  Turkish,
  Ukrainian,
  Vietnamese,
  Undefined,
};

// Shows the app in the device's language when it starts.
class LocaleHelper : public engine::Component {
 public:
  void OnStart() override;
  static SupportedLanguage GetSupportedLanguage();
  void SetPackageLocalizationLanguage(SupportedLanguage language);
  static std::string GetLanguageName(SupportedLanguage language);
};

// Buttons that store a short code and show the picture that belongs to it.
class LocaleSample : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnButtonPressed(const std::string& code);
  engine::Ref<engine::Image> tempImage;
};

}  // namespace workshop
