// Short texts of buttons and headings by the language's name and the text's key:
//
//   LocalizedCommonTexts::textsByLanguage().at("german").at("for-parents")
//
// They stand in content/texts/common-texts.json.
//
// Instead of these the app uses terms: localization/localize.h.
#pragma once

#include <map>
#include <string>

namespace workshop::LocalizedCommonTexts {

using Texts = std::map<std::string, std::string>;
const std::map<std::string, Texts>& textsByLanguage();

}  // namespace workshop::LocalizedCommonTexts
