#include "delivery/bundle_processor.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/machine/content.h"

namespace delivery {

using namespace engine;

bool BundleProcessor::IsActiveBundle(const std::string& name) const {
  return std::ranges::find(activeBundles_, name) != activeBundles_.end();
}

void BundleProcessor::AddLoadedBundle(PackRef bundle, BundleType type) {
  if (type == BundleType::SceneBundle) MountPack(bundle);
  loadedBundles_.push_back(std::move(bundle));
}

PackRef BundleProcessor::Find(const std::string& name) const {
  const auto found = std::ranges::find(loadedBundles_, name, [](const PackRef& bundle) { return bundle->Name(); });
  return found == loadedBundles_.end() ? nullptr : *found;
}

PackRef BundleProcessor::GetLoadedBundle(const std::string& name) const {
  Log("[BundleProcessor]: GETTING LOADED BUNDLE " + name);
  return Find(name);
}

void BundleProcessor::UnloadAllBundles(const std::vector<std::string>& exceptions) {
  if (loadedBundles_.empty()) return;
  std::erase_if(loadedBundles_, [&](const PackRef& bundle) {
    if (std::ranges::find(exceptions, bundle->Name()) != exceptions.end()) return false;
    UnmountPack(bundle);
    return true;
  });
  Log("[BundleProcessor]: All required bundles unloaded.");
}

}  // namespace delivery
