// Where packs lie on the content server and what they are called. The app builds the same names when it asks for them.
#pragma once

#include <map>
#include <string>

namespace content {

// <base>/<app id>/<platform folder>/<build number>/<episode>/<pack>. On this machine the platform folder is empty.
inline const std::string kServerFolder = "server/app/718/";
inline const std::string kChecksums = kServerFolder + "checksum.json";

struct Game {
  std::string episode;
  int number;
  std::string Folder() const { return "episodes/" + episode + "/game" + std::to_string(number) + "/"; }
};

// Without the ending, as the list of checksums has them.
inline std::string ScenePack(const Game& game) { return game.episode + "_" + std::to_string(game.number); }
inline std::string VoicePack(const Game& game, const std::string& languageId) {
  return game.episode + "_game" + std::to_string(game.number) + "_" + languageId;
}
inline const std::string kSceneEnding = ".scene", kVoiceEnding = ".audio";

// The language whose voices are built in, by its code in the names of the source files.
inline const std::string kBuiltInLanguage = "en";

// How packs name a language: "german" for "de". One word without "_", which separates the parts of a pack's name.
inline std::string LanguageId(const std::string& code) {
  static const std::map<std::string, std::string> ids = {
      {"ar", "arabic"},     {"bg", "bulgarian"},  {"ca", "catalan"},    {"cs", "czech"},      {"da", "danish"},
      {"de", "german"},     {"el", "greek"},      {"en", "english"},    {"es", "spanish"},    {"et", "estonian"},
      {"fi", "finnish"},    {"fr", "french"},     {"he", "hebrew"},     {"hi", "hindi"},      {"hr", "croatian"},
      {"hu", "hungarian"},  {"id", "indonesian"}, {"it", "italian"},    {"ja", "japanese"},   {"ko", "korean"},
      {"lt", "lithuanian"}, {"lv", "latvian"},    {"ms", "malay"},      {"nb", "norwegian"},  {"nl", "dutch"},
      {"pl", "polish"},     {"pt", "portuguese"}, {"ro", "romanian"},   {"ru", "russian"},    {"sk", "slovak"},
      {"sl", "slovenian"},  {"sr", "serbian"},    {"sv", "swedish"},    {"th", "thai"},       {"tr", "turkish"},
      {"uk", "ukrainian"},  {"vi", "vietnamese"}, {"zh", "chinese"}};
  const auto id = ids.find(code);
  return id == ids.end() ? code : id->second;
}

}  // namespace content
