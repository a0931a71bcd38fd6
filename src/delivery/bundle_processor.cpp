#include "delivery/bundle_processor.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/log.h"
#include "engine/machine/content.h"

namespace delivery {

using namespace engine;

bool BundleProcessor::IsActiveBundle(const std::string& name) const {
  return std::ranges::find(activeBundles_, name) != activeBundles_.end();
}

Task<PackRef> BundleProcessor::GetBundleFromLocalFolderAsync(std::string name, std::string localPath, CancelToken run) {
  PackOpening opening(std::move(name), std::move(localPath));
  co_await Until([&opening] { return opening.IsDone(); }, run);
  co_return opening.Take();
}

// Most of what the app ships lies in its content, not in a bundle.
Task<PackRef> BundleProcessor::GetBundleFromStreamingAssetsAsync(BundleRef record, CancelToken run) {
  const std::string file = record->GetLocalPath();
  if (!std::filesystem::exists(file)) co_return nullptr;
  co_return co_await GetBundleFromLocalFolderAsync(record->Name, file, run);
}

void BundleProcessor::AddLoadedBundle(PackRef bundle, BundleType type) {
  if (type == BundleType::SceneBundle) MountPack(bundle);
  loadedBundles_.push_back(std::move(bundle));
}

std::vector<std::string> BundleProcessor::GetLoadedBundlesList() const {
  std::vector<std::string> names;
  for (const PackRef& bundle : loadedBundles_) names.push_back(bundle->Name());
  return names;
}
bool BundleProcessor::IsBundleLoaded(const std::string& name) const {
  return std::ranges::count(GetLoadedBundlesList(), name) > 0;
}

PackRef BundleProcessor::GetLoadedBundle(const std::string& name) const {
  Log("[BundleProcessor]: GETTING LOADED BUNDLE " + name);
  const auto found = std::ranges::find(loadedBundles_, name, [](const PackRef& bundle) { return bundle->Name(); });
  return found == loadedBundles_.end() ? nullptr : *found;
}

void BundleProcessor::UnloadAllBundles(const std::vector<std::string>& exceptions) {
  if (loadedBundles_.empty()) return;
  std::erase_if(loadedBundles_, [&](const PackRef& bundle) {
    if (std::ranges::find(exceptions, bundle->Name()) != exceptions.end()) return false;
    UnmountPack(bundle);
    for (const std::string& scene : bundle->Scenes()) ForgetData(scene.substr(0, scene.rfind('/')));
    return true;
  });
  Log("[BundleProcessor]: All required bundles unloaded.");
}

}  // namespace delivery
