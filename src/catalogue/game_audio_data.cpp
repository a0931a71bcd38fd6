/*
 * Names a game's voice bundle and tells whether it has to be fetched. An empty language argument
 * stands for the app's current one.
 */
#include "catalogue/game_audio_data.h"

#include "catalogue/games_data.h"
#include "engine/machine/packs.h"
#include "localization/localization_data.h"

namespace catalogue::GameAudioData {

namespace LocalizationData = localization::LocalizationData;

BundleName BundleOf(const std::string& episode, int gameIndex, const std::string& localizationId) {
  return VoiceBundle(episode, gameIndex,
                     localizationId.empty() ? LocalizationData::GetCurrentLocalizationID() : localizationId);
}

// Either reason is enough, so a game that came with the app counts as built in whatever the
// language.
bool IsBuiltIn(const std::string& episode, int gameIndex) {
  return LocalizationData::IsDefaultLanguageSelected() || GamesData::IsBuiltIn(episode, gameIndex);
}

// Callers give a language code, while bundles are named by localization id, so the code is
// translated before the cache is asked. A built-in language answers at once, without a look at the
// cache.
bool IsGameAudioBundleCached(const std::string& episode, int gameIndex, const std::string& languageCode) {
  const std::string code = languageCode.empty() ? LocalizationData::GetCurrentAppLanguageCode() : languageCode;
  return LocalizationData::IsBuiltInLanguage(code) ||
         engine::IsPackCached(BundleOf(episode, gameIndex, LocalizationData::GetLocalizationID(code)).CachedName());
}

}  // namespace catalogue::GameAudioData
