// The bundles that are open, and the names of those that should be: the ones that the chosen item needs. A bundle that
// comes while it is not wanted is only stored.
#pragma once

#include <string>
#include <vector>

#include "delivery/bundle_data.h"
#include "engine/scene/tasks.h"

namespace delivery {

class BundleProcessor {
 public:
  ~BundleProcessor() { UnloadAllBundles(); }

  void SetupActiveBundles(std::vector<std::string> names) { activeBundles_ = std::move(names); }
  void ClearActiveBundleList() { activeBundles_.clear(); }
  const std::vector<std::string>& GetActiveBundlesList() const { return activeBundles_; }
  bool IsActiveBundle(const std::string& name) const;

  // None when it is not there or not whole.
  static engine::Task<engine::PackRef> GetBundleFromLocalFolderAsync(std::string name, std::string localPath,
                                                                     engine::CancelToken run = {});
  static engine::Task<engine::PackRef> GetBundleFromStreamingAssetsAsync(BundleRef record, engine::CancelToken run);

  // The files of an opened game are found like those of the app, until it is unloaded.
  void AddLoadedBundle(engine::PackRef bundle, BundleType type);
  std::vector<std::string> GetLoadedBundlesList() const;
  bool IsBundleLoaded(const std::string& name) const;
  engine::PackRef GetLoadedBundle(const std::string& name) const;  // none when it is not loaded
  void UnloadAllBundles(const std::vector<std::string>& exceptions = {});
  void UnloadAllBundlesExceptActive() { UnloadAllBundles(GetActiveBundlesList()); }

 private:
  std::vector<std::string> activeBundles_;
  std::vector<engine::PackRef> loadedBundles_;  // in the order in which they came; a name may come twice
};

}  // namespace delivery
