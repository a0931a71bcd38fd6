// The bundles that are open, and the names of those that should be: the ones that the chosen item needs. A bundle that
// comes while it is not wanted is only stored.
#pragma once

#include <string>
#include <vector>

#include "delivery/bundle_data.h"

namespace delivery {

class BundleProcessor {
 public:
  ~BundleProcessor() { UnloadAllBundles(); }

  void SetupActiveBundles(std::vector<std::string> names) { activeBundles_ = std::move(names); }
  bool IsActiveBundle(const std::string& name) const;

  // The files of an opened game are found like those of the app, until it is unloaded.
  void AddLoadedBundle(engine::PackRef bundle, BundleType type);
  bool IsBundleLoaded(const std::string& name) const { return Find(name) != nullptr; }
  engine::PackRef GetLoadedBundle(const std::string& name) const;  // none when it is not loaded
  void UnloadAllBundles(const std::vector<std::string>& exceptions = {});
  void UnloadAllBundlesExceptActive() { UnloadAllBundles(activeBundles_); }

 private:
  engine::PackRef Find(const std::string& name) const;

  std::vector<std::string> activeBundles_;
  std::vector<engine::PackRef> loadedBundles_;  // in the order in which they came; a name may come twice
};

}  // namespace delivery
