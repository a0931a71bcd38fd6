#include "delivery/episode_bundle_cache_checker.h"

#include <stdexcept>

#include "delivery/bundle_data.h"
#include "delivery/episode_bundle_delete_service.h"
#include "toolkit/utils/extensions.h"

namespace delivery {

static const engine::Registered<EpisodeBundleCacheChecker> kChecker("delivery/EpisodeBundleCacheChecker");

using toolkit::ReadNumber;

namespace {

std::string WithoutStart(const std::string& name, const std::string& start) {
  if (!name.starts_with(start)) throw std::invalid_argument("it does not begin with " + start);
  return name.substr(start.size());
}

// "ants_2"
void ClearGameBundle(const std::string& episode, const std::string& name) {
  EpisodeBundleDeleteService::ClearGameBundleCache(episode, ReadNumber(WithoutStart(name, episode + "_")));
}

// "ants_3", "ants_3_720p", "game-ants_3_720p"
void ClearVideoBundle(const std::string& episode, const std::string& name) {
  const bool isGameVideo = name.starts_with("game-" + episode + "_");
  const std::string rest = WithoutStart(name, (isGameVideo ? "game-" : "") + episode + "_");
  const auto resolution = std::min(rest.find('_'), rest.size());
  const std::string number = std::to_string(ReadNumber(rest.substr(0, resolution)));
  EpisodeBundleDeleteService::ClearEpisodeVideoBundleCache(
      episode, (isGameVideo ? "game-video-" : "video-part-") + number, rest.substr(resolution));
}

// "ants_game2_german"
void ClearGameAudioBundle(const std::string& episode, const std::string& name) {
  const std::string rest = WithoutStart(name, episode + "_game");
  const auto language = rest.find('_');
  if (language == std::string::npos || rest.find('_', language + 1) != std::string::npos)
    throw std::invalid_argument("[EpisodeBundleCacheChecker] Input string format is incorrect.");
  EpisodeBundleDeleteService::ClearGameAudioBundleCache(episode, ReadNumber(rest.substr(0, language)),
                                                        rest.substr(language + 1));
}

}  // namespace

void EpisodeBundleCacheChecker::ClearBundle(const std::string& list, const std::string& episode,
                                            const std::string& name) {
  if (list == "scenes") ClearGameBundle(episode, name);
  else if (list == "videos") ClearVideoBundle(episode, name);
  else ClearGameAudioBundle(episode, name);
}

void EpisodeBundleCacheChecker::DeleteOldFormatCacheOfEpisode(const std::string& episode) {
  engine::ClearCachedPack(episode + "-scene");
  ClearVideoBundleCache(episode + "-video", episode + ".video");
}

}  // namespace delivery
