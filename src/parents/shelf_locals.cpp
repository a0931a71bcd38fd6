#include "parents/shelf_locals.h"

#include "localization/languages.h"
#include "localization/localize.h"

namespace parents::ShelfLocals {

using namespace engine;

static std::string Word(const char* name) {
  return localization::InCurrentLanguage(localization::TextTable("shelf-buttons")[name]);
}

std::string GetDefaultLanguageOpen() { return Word("open"); }
std::string GetDefaultLanguageGetNow() { return Word("get-now"); }
std::string GetDefaultLanguageFeatured() { return Word("featured"); }

void Show(Label& label, const std::string& word) {
  const std::string& code = localization::Languages::Current().code;
  localization::ShowText(label, word, code == "ar" || (code == "he" && word == GetDefaultLanguageGetNow()));
}

}  // namespace parents::ShelfLocals
