// Where downloaded content lies, on the content server and on the device.
#pragma once

#include <string>

namespace delivery {

namespace PathProvider {
void CreateCacheFolder();  // of the games and their spoken lines
std::string GetVideoBundleLocalPath(const std::string& bundleName);
std::string GetCheckSumLocalPath();
std::string GetBuildNumber();  // each build of the app has its own content
}  // namespace PathProvider

namespace PlatformHelper {
std::string GetCdnPlatformFolder();  // "android", "amazon" or "ios"; empty elsewhere
}

}  // namespace delivery
