#include "delivery/episode_bundle_delete_service.h"

#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_audio_data.h"
#include "catalogue/games_data.h"
#include "catalogue/videos_data.h"
#include "delivery/bundle_delete_service.h"
#include "engine/base/log.h"
#include "localization/localization_data.h"

namespace delivery::EpisodeBundleDeleteService {

using engine::Log;
namespace LocalizationData = localization::LocalizationData;

void DeleteEpisodeBundles(const std::string& episode) {
  Log("[EpisodeBundleDeleteService]: DELETING BUNDLES OF " + episode);
  const catalogue::EpisodeMeta* meta = catalogue::AppDataHandler::FindEpisode(episode);
  if (!meta) return;
  for (const auto* headers : {&meta->videosList, &meta->storyList})
    for (const std::string& header : *headers)
      if (catalogue::EpisodeUtils::IsVideoSceneHeader(header)) ClearAllVideoBundleCache(episode, header);
      else ClearGameBundleCache(episode, catalogue::EpisodeUtils::GetGameIndexFromSceneHeader(header));
}

void ClearAllVideoBundleCache(const std::string& episode, const std::string& sceneHeader) {
  for (const std::string& resolution : catalogue::VideosData::s_resolutions)
    ClearEpisodeVideoBundleCache(episode, sceneHeader, resolution);
}

void ClearEpisodeVideoBundleCache(const std::string& episode, const std::string& sceneHeader,
                                  const std::string& resolution) {
  const catalogue::BundleName bundle = catalogue::EpisodeUtils::BundleOf(episode, sceneHeader, resolution);
  Log("DELETING CACHE " + bundle.CachedName());
  BundleDeleteService::ClearVideoBundleCache(bundle.CachedName(), bundle.FileName());
}

void ClearGameBundleCache(const std::string& episode, int gameIndex) {
  BundleDeleteService::ClearBundleCache(catalogue::GamesData::GetBundleCachedName(episode, gameIndex));
  DeleteGameAllLocalizationAudio(episode, gameIndex);
}

void DeleteGameAllLocalizationAudio(const std::string& episode, int gameIndex) {
  for (const std::string& id : LocalizationData::GetLocalizationIDs())
    BundleDeleteService::ClearBundleCache(catalogue::GameAudioData::BundleOf(episode, gameIndex, id).CachedName());
}

void ClearGameAudioBundleCache(const std::string& episode, int gameIndex, const std::string& localizationID) {
  Log("[EpisodeBundleDeleteService]: DELETING AUDIO BUNDLE OF " + episode + " " + std::to_string(gameIndex) + " " +
      localizationID);
  if (!LocalizationData::GetLanguageCodeFromLocalizationID(localizationID).empty())
    BundleDeleteService::ClearBundleCache(
        catalogue::GameAudioData::BundleOf(episode, gameIndex, localizationID).CachedName());
}

}  // namespace delivery::EpisodeBundleDeleteService
