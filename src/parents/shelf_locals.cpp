#include "parents/shelf_locals.h"

#include "localization/languages.h"

namespace parents::ShelfLocals {

using namespace engine;
using localization::Languages::Current;

static std::string Word(const char* name) {
  const Json& word = localization::TextTable("shelf-buttons")[name];
  return word.TextOr(Current().code, word["en"].Text());
}

std::string GetDefaultLanguageOpen() { return Word("open"); }
std::string GetDefaultLanguageGetNow() { return Word("get-now"); }
std::string GetDefaultLanguageFeatured() { return Word("featured"); }

void Show(Label& label, const std::string& word) {
  TextStyle style = label.Style();
  const std::string& code = style.language = Current().code;
  // These are kept as they are displayed, from left to right.
  style.asStored = code == "ar" || (code == "he" && word == GetDefaultLanguageGetNow());
  label.SetStyle(style);
  label.SetText(word);
}

}  // namespace parents::ShelfLocals
