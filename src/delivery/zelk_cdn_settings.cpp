#include "delivery/zelk_cdn_settings.h"

#include "engine/machine/device.h"
#include "engine/scene/web.h"
#include "toolkit/device/internet_manager.h"
#include "toolkit/device/native_bindings.h"

namespace delivery {

using namespace engine;

std::string ZelkCDNSettings::GetServerUrl() const {
  const bool isFolder = UrlFromS3.find("://") == std::string::npos;
  return isFolder ? FileUrl(UrlFromS3) : UrlFromS3;
}

std::string ZelkCDNSettings::GetCdnDirectory() const {
  return GetServerUrl() + catalogue::ServerFolder(Device().appIdentifier, GetCdnPlatformFolder(),
                                                  toolkit::MyNativeBindings::GetBuildNumber());
}

bool ZelkCDNSettings::IsEnoughStorage(float fileSizeMB) const {
  return static_cast<float>(FreeStorageMegabytes()) - StorageThresholdMB >= fileSizeMB;
}

std::string OnContentServer(const std::string& address) {
  if (!address.starts_with('/')) return address;
  return LoadData<ZelkCDNSettings>("settings/content-server")->GetServerUrl() + address.substr(1);
}

std::string GetCdnPlatformFolder() {
  const std::string& store = Device().store;
  return store == "android" || store == "amazon" || store == "ios" ? store : "";
}

bool IsServerReachable(const std::string& url) {
  return IsOnThisMachine(url) || toolkit::InternetManager::IsInternetWorking();
}

}  // namespace delivery
