/*
 * Answers where downloaded content lies on the device, by joining names to the engine's data path,
 * and which platform folder of the content server fits the device's store.
 */
#include "delivery/path_provider.h"

#include "catalogue/bundle_names.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/packs.h"
#include "toolkit/device/native_bindings.h"

namespace delivery {

void PathProvider::CreateCacheFolder() { engine::UsePackCache("episodes"); }
std::string PathProvider::GetVideoBundleLocalPath(const std::string& bundleName) {
  return engine::DataPath(bundleName);
}
std::string PathProvider::GetCheckSumLocalPath() { return engine::DataPath(catalogue::kChecksumFile); }
std::string PathProvider::GetBuildNumber() { return toolkit::MyNativeBindings::GetBuildNumber(); }

std::string PlatformHelper::GetCdnPlatformFolder() {
  const std::string& store = engine::Device().store;
  // The store's name serves as the folder's name: "ios" comes back unchanged, any other store
  // gives "".
  return store == "android" || store == "amazon" || store == "ios" ? store : "";
}

}  // namespace delivery
