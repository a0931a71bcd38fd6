/*
 * Turns the content server's settings into addresses, with a folder on this machine as a possible
 * server, and answers whether storage and network allow a download.
 */
#include "delivery/zelk_cdn_settings.h"

#include "delivery/path_provider.h"
#include "engine/machine/device.h"
#include "engine/scene/web.h"
#include "toolkit/device/internet_manager.h"

namespace delivery {

using namespace engine;

std::string ZelkCDNSettings::GetServerUrl() const {
  const bool isFolder = UrlFromS3.find("://") == std::string::npos;
  return isFolder ? FileUrl(UrlFromS3) : UrlFromS3;
}

std::string ZelkCDNSettings::GetCdnDirectory() const {
  return GetServerUrl() + catalogue::ServerFolder(Device().appIdentifier, PlatformHelper::GetCdnPlatformFolder(),
                                                  PathProvider::GetBuildNumber());
}

bool StorageChecker::IsEnoughStorage(const ZelkCDNSettings& settings, float fileSizeMB) {
  // With 150 MB free and a threshold of 100, a file of 50 MB still fits and one of 51 does not. A
  // size of 0 asks only for the threshold.
  return static_cast<float>(FreeStorageMegabytes()) - settings.StorageThresholdMB >= fileSizeMB;
}

std::string OnContentServer(const std::string& address) {
  if (!address.starts_with('/')) return address;
  // The server's address already ends in "/", so the leading one is cut.
  return LoadData<ZelkCDNSettings>("settings/content-server")->GetServerUrl() + address.substr(1);
}

bool IsServerReachable(const std::string& url) {
  return IsOnThisMachine(url) || toolkit::InternetManager::IsInternetWorking();
}

}  // namespace delivery
