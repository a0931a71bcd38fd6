// Drops bundles that the maker has replaced. The content server lists all bundles with their checksums; the device
// keeps the list that it read last, and what differs is deleted, so that it is fetched anew when it is needed:
//
//   [{"id": "ants", "scenes": [{"name": "ants_2", "hash": "5f1c"}], "videos": [], "game_audios": []}]
//
// The first list on a device deletes nothing, and episodes that a later one leaves out stay known. Which lists an episode
// has and what an entry stands for, a subclass knows.
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/json.h"
#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"

namespace delivery {

class BundleCacheChecker : public engine::Component {
 public:
  // Once for a run. Nobody waits for it, and its failures are lines in the log.
  void Init(std::string localCheckSumPath, std::string serverCheckSumPath);

 protected:
  virtual std::vector<std::string> Lists() const = 0;  // "scenes": in the order in which they are compared
  virtual void ClearBundle(const std::string& list, const std::string& episode, const std::string& name) = 0;
  virtual void OnEpisodeListed(const std::string& /*episode*/) {}

 private:
  using CheckSums = std::vector<std::pair<std::string, engine::Json>>;  // episodes by their id, in order

  static CheckSums ReadCheckSums(const std::string& text, const std::string& name);
  static std::string WithUnlisted(const CheckSums& before, const CheckSums& now, const std::string& text);
  std::optional<CheckSums> ReviewLocalCheckSumFile() const;
  engine::Task<> DownloadCheckSumJsonAsync();
  void OnCheckSumDownloaded(const std::string& text);
  void CompareCheckSumFiles(const CheckSums& before, const CheckSums& now);
  void TryToClear(const std::string& list, const std::string& episode, const std::string& name);

  std::string localCheckSumPath_, serverCheckSumPath_;
  bool hasBegun_ = false;
};

}  // namespace delivery
