#include "workshop/localized_common_texts.h"

#include "localization/languages.h"

namespace workshop {

const std::map<std::string, LocalizedCommonTexts::Texts>& LocalizedCommonTexts::textsByLanguage() {
  static const auto all = [] {
    std::map<std::string, Texts> result;
    const engine::Json& table = localization::TextTable("common-texts");
    for (const auto& [language, itsTexts] : table["textsByLanguage"].Members())
      for (const auto& [key, text] : table[itsTexts.Text()].Members()) result[language][key] = text.Text();
    return result;
  }();
  return all;
}

}  // namespace workshop
