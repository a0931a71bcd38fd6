// A game's spoken lines in a language that is not built in: a bundle of their own.
#pragma once

#include <string>

#include "catalogue/bundle_names.h"

namespace catalogue::GameAudioData {

// No language given: the app's.
BundleName BundleOf(const std::string& episode, int gameIndex, const std::string& localizationId = "");
inline std::string GetBundleName(const std::string& episode, int gameIndex) {  // "ants_game2_german.audio"
  return BundleOf(episode, gameIndex).FileName();
}

// Nothing is downloaded: the app speaks a built-in language, or the game came with the app.
bool IsBuiltIn(const std::string& episode, int gameIndex);
// Built-in languages are always there. No code given: the app's language.
bool IsGameAudioBundleCached(const std::string& episode, int gameIndex, const std::string& languageCode = "");

}  // namespace catalogue::GameAudioData
