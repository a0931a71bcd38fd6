// Which bundles are on the device, and how they leave it.
#pragma once

#include <string>

#include "delivery/bundle_data.h"
#include "engine/scene/tasks.h"

namespace delivery {

namespace BundleCacheManager {
engine::Task<bool> IsBundleOnDeviceAsync(BundleRef bundle);
bool IsBundleCached(const std::string& cachedName);  // of games and their spoken lines
}  // namespace BundleCacheManager

namespace BundleDeleteService {
void ClearBundleCache(const std::string& bundleCachedName);
// Films are in the cache of some devices and files on all others.
void ClearVideoBundleCache(const std::string& bundleCachedName, const std::string& fileName);
}  // namespace BundleDeleteService

}  // namespace delivery
