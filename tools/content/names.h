// Where packs lie on the content server. What they are called there, the app's own headers say.
#pragma once

#include <string>

#include "catalogue/bundle_names.h"
#include "engine/base/build_facts.h"

namespace content {

inline const std::string kServerFolder = "server/" + catalogue::ServerFolder(APP_IDENTIFIER, APP_STORE, APP_BUILD);

struct Game {
  std::string episode;
  int number;
  std::string Folder() const { return "episodes/" + episode + "/game" + std::to_string(number) + "/"; }
};

// The language whose voices are built in, by its code in the names of the source files.
inline const std::string kBuiltInLanguage = "en";
// Languages that nobody speaks yet have this LocalizationID in the list that the app offers.
inline const std::string kBuiltInVoices = "english";

// How packs name a language: "german" for "de". The list that the app offers says it.
std::string LanguageId(const std::string& code);

}  // namespace content
