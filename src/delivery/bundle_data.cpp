#include "delivery/bundle_data.h"

#include "catalogue/bundle_names.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/files.h"

namespace delivery {

using namespace engine;

const char* NameOf(ErrorType error) {
  constexpr const char* kNames[] = {"DownloadPaused", "InsufficientStorage", "NoInternet", "DownloadFailed"};
  return kNames[static_cast<int>(error)];
}

std::string BundleData::File() const {
  if (isBuiltIn) return ContentFolder() + "/" + catalogue::kBuiltInBundles + name;
  return type == BundleType::VideoBundle ? DataPath(name) : PackCacheFile(cachedName);
}

bool BundleData::IsOnDevice() const {
  if (isBuiltIn) return true;
  return type == BundleType::VideoBundle ? HasData(name) : IsPackCached(cachedName);
}

void BundleData::DeleteFromDevice() const {
  type == BundleType::VideoBundle ? ClearVideoBundleCache(cachedName, name) : ClearCachedPack(cachedName);
}

void ClearVideoBundleCache(const std::string& cachedName, const std::string& fileName) {
  ClearCachedPack(cachedName);
  if (!IsSafeName(fileName)) return LogWarning("COULD NOT DELETE " + fileName + ", error it is no file name");
  if (HasData(fileName)) DeleteData(fileName);
}

}  // namespace delivery
