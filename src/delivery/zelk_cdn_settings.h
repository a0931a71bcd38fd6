// The content server: where it is, and what downloads may cost. The asset "settings/content-server".
//
// Bundles lie at <address><app>/<platform>/<build>/<episode>/<bundle>, so each build has its own content.
#pragma once

#include <string>

#include "catalogue/bundle_names.h"
#include "engine/scene/fields.h"

namespace delivery {

struct ZelkCDNSettings {
  std::string UrlFromS3;                  // ends in "/". A path without "://" is a folder on this machine
  float StorageThresholdMB = 100;         // what a download must leave free
  float DelayBetweenBundlesDownload = 1;  // seconds
  int EditorTestBuildVersion = 718;       // for those who author the content; nobody asks here

  void Fields(engine::FieldList& f) {
    f("UrlFromS3", UrlFromS3)("StorageThresholdMB", StorageThresholdMB);
    f("DelayBetweenBundlesDownload", DelayBetweenBundlesDownload)("EditorTestBuildVersion", EditorTestBuildVersion);
  }
  std::string GetServerUrl() const;  // the above, of a folder as file://
  std::string GetCdnDirectory() const;
  std::string GetFileCdnURL(const std::string& fileName) const { return GetCdnDirectory() + fileName; }
  std::string GetCheckSumCdnPath() const { return GetFileCdnURL(catalogue::kChecksumFile); }
};

namespace StorageChecker {
bool IsEnoughStorage(const ZelkCDNSettings& settings, float fileSizeMB = 0);
}

// Needs no network when the content lies on this machine.
bool IsServerReachable(const std::string& url);
std::string OnContentServer(const std::string& address);  // one that begins with "/" lies there; others are whole
inline bool IsOnThisMachine(const std::string& url) { return url.starts_with("file://"); }

}  // namespace delivery
