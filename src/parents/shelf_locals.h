// The three words that the shelf writes itself, in the app's language: content/texts/shelf-buttons.json. All else comes
// with the catalogue.
#pragma once

#include "engine/screen/canvas_items.h"

namespace parents::ShelfLocals {

std::string GetDefaultLanguageOpen();
std::string GetDefaultLanguageGetNow();
std::string GetDefaultLanguageFeatured();

void Show(engine::Label& label, const std::string& word);  // one of these, as it is stored

}  // namespace parents::ShelfLocals
