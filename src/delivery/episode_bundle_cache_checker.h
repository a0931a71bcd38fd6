// Which bundles the lists of an episode stand for: "scenes" for its games, "videos" for its films in each resolution,
// "game_audios" for the games' spoken lines in each language.
#pragma once

#include "delivery/bundle_cache_checker.h"

namespace delivery {

class EpisodeBundleCacheChecker : public BundleCacheChecker {
 public:
  // An earlier version of the app kept one bundle for each episode. These only take room now.
  static void DeleteOldFormatCacheOfEpisode(const std::string& episode);

 protected:
  std::vector<std::string> Lists() const override { return {"scenes", "videos", "game_audios"}; }
  void ClearBundle(const std::string& list, const std::string& episode, const std::string& name) override;
  void OnEpisodeListed(const std::string& episode) override { DeleteOldFormatCacheOfEpisode(episode); }
};

}  // namespace delivery
