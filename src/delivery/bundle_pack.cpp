#include "delivery/bundle_pack.h"

#include "engine/base/log.h"

namespace delivery {

using engine::Log;

BundlePack::BundlePack(std::string key, const std::vector<std::string>& packBundles,
                       engine::Callback<float> progressCallback, engine::Callback<> loadedCallback,
                       engine::Callback<> failedCallback)
    : ActionWhenPackLoaded(std::move(loadedCallback)),
      ActionOnPackLoadFailed(std::move(failedCallback)),
      key_(std::move(key)),
      bundles_(packBundles.begin(), packBundles.end()) {
  if (progressCallback) ActionOnProgressUpdated.Add(std::move(progressCallback));
  Log("[BundlePack]: " + key_ + " PACK ADDED TO QUEUE");
}

float BundlePack::PackProgress() const {
  return bundles_.empty() ? 0 : static_cast<float>(loaded_.size()) / static_cast<float>(bundles_.size());
}

void BundlePack::OnBundleLoaded(const std::string& bundleName) {
  Log("[BundlePack]: BUNDLE " + bundleName + " OF PACK LOADED");
  if (!loaded_.insert(bundleName).second)
    return Log("[BundlePack]: BUNDLE " + bundleName + " ALREADY COUNTED IN TOTAL PROGRESS");
  ActionOnProgressUpdated(PackProgress());
  if (loaded_.size() < bundles_.size())
    return Log("[BundlePack]: PACK PROGRESS UPDATED " + key_ + ":" + std::to_string(PackProgress()));
  Log("[BundlePack]: WHOLE PACK LOADED " + key_);
  ActionWhenPackLoaded();
}

void BundlePack::OnBundleFailed() {
  Log("[BundlePack]: PACK BUNDLE FAILED");
  ActionOnPackLoadFailed();
}

}  // namespace delivery
