#include "delivery/bundle_data.h"

#include "catalogue/bundle_names.h"
#include "delivery/path_provider.h"
#include "engine/machine/content.h"

namespace delivery {

const char* NameOf(ErrorType error) {
  constexpr const char* kNames[] = {"DownloadPaused", "InsufficientStorage", "NoInternet", "DownloadFailed"};
  return kNames[static_cast<int>(error)];
}

std::string BundleData::GetLocalPath() const {
  if (IsBuiltIn) return engine::ContentFolder() + "/" + catalogue::kBuiltInBundles + Name;
  if (Type == BundleType::VideoBundle) return PathProvider::GetVideoBundleLocalPath(Name);
  return engine::PackCacheFile(CachedName);
}

void BundleData::FinishDownload() {
  DownloadingProgress = 1;
  IsSettled = true;
}

}  // namespace delivery
