#include "catalogue/game_audio_data.h"

#include <algorithm>

#include "catalogue/games_data.h"
#include "engine/packs.h"
#include "localization/localization_data.h"

namespace catalogue::GameAudioData {

namespace LocalizationData = localization::LocalizationData;

BundleName BundleOf(const std::string& episode, int gameIndex, const std::string& localizationId) {
  return VoiceBundle(episode, gameIndex,
                     localizationId.empty() ? LocalizationData::GetCurrentLocalizationID() : localizationId);
}

bool IsBuiltIn(const std::string& episode, int gameIndex) {
  return LocalizationData::IsDefaultLanguageSelected() || GamesData::IsBuiltIn(episode, gameIndex);
}

bool IsGameAudioBundleCached(const std::string& episode, int gameIndex, const std::string& languageCode) {
  const std::string code = languageCode.empty() ? LocalizationData::GetCurrentAppLanguageCode() : languageCode;
  if (LocalizationData::IsBuiltInLanguage(code)) return true;
  const auto& offered = *LocalizationData::s_availableLocalizations;
  const auto language = std::ranges::find(offered, code, &localization::LocalizationLanguageData::LanguageCode);
  return language != offered.end() &&
         engine::IsPackCached(BundleOf(episode, gameIndex, language->LocalizationID).CachedName());
}

}  // namespace catalogue::GameAudioData
