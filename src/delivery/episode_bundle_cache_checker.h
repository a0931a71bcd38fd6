// Drops bundles that the maker has replaced. The content server lists all bundles with their hashes; the device keeps the
// list that it read last, and what differs is deleted, so that it is fetched anew when it is needed:
//
//   [{"id": "ants", "scenes": [{"name": "ants_2", "hash": "5f1c"}], "videos": [], "game_audios": []}]
//
// "scenes" are an episode's games, "videos" its films in each resolution, "game_audios" the games' spoken lines in each
// language. The first list on a device deletes nothing, and episodes that a later one leaves out stay known.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "delivery/bundle_cache_checker.h"
#include "delivery/zelk_cdn_settings.h"
#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"

namespace delivery {

struct EpisodeBundleHashData : BundleCacheCheker::BundleHashData {
  std::optional<BundleCacheCheker::BundleHashes> game_audios;
};

class EpisodeBundleCacheChecker : public engine::Component {
 public:
  // Once for a run, whatever the answer is. Nobody waits for it, and its failures are lines in the log.
  void Init(const ZelkCDNSettings& settings);

 private:
  void SetupSettings(const ZelkCDNSettings& settings);
  engine::Task<> DownloadCheckSumJsonAsync();
  void OnCheckSumDownloaded(const std::string& text);
  std::optional<std::vector<EpisodeBundleHashData>> ReviewLocalCheckSumFile() const;

  std::string localCheckSumPath_, serverCheckSumPath_;
};

}  // namespace delivery
