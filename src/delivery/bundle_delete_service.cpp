#include "delivery/bundle_delete_service.h"

#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "engine/machine/packs.h"

namespace delivery {

using namespace engine;

Task<bool> BundleCacheManager::IsBundleOnDeviceAsync(BundleRef bundle) {
  if (bundle->IsBuiltIn) co_return true;
  co_return bundle->Type == BundleType::VideoBundle ? HasData(bundle->Name) : IsBundleCached(bundle->CachedName);
}
bool BundleCacheManager::IsBundleCached(const std::string& cachedName) { return IsPackCached(cachedName); }

void BundleDeleteService::ClearBundleCache(const std::string& bundleCachedName) { ClearCachedPack(bundleCachedName); }

void BundleDeleteService::ClearVideoBundleCache(const std::string& bundleCachedName, const std::string& fileName) {
  ClearBundleCache(bundleCachedName);
  if (!IsSafeName(fileName)) return LogWarning("COULD NOT DELETE " + fileName + ", error it is no file name");
  if (HasData(fileName)) DeleteData(fileName);
}

}  // namespace delivery
