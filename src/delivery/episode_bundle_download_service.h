// Brings the packs of films, games and voices to the device. One for the whole run, on an object that survives.
#pragma once

#include <string>
#include <vector>

#include "engine/packs.h"
#include "engine/scene.h"
#include "engine/world.h"

namespace delivery {

class EpisodeBundleDownloadService : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<EpisodeBundleDownloadService>> Instance;
  void OnCreated() override;

  void AddLoadedBundle(engine::PackRef bundle) { loadedBundles_.push_back(std::move(bundle)); }
  engine::PackRef GetLoadedBundle(const std::string& bundleName) const;  // none when it is not loaded

 private:
  std::vector<engine::PackRef> loadedBundles_;  // in the order in which they came
};

}  // namespace delivery
