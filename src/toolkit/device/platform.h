// The store that this build is made for. Server paths hold it as a word.
#pragma once

#include <string>

namespace toolkit {

enum class AppPlatform { Unknown, Amazon, Android, IOS };

namespace Utils {
AppPlatform GetPlatform();
std::string GetPlatformString();   // "android", "amazon", "ios" or "unknown"
std::string GetServicePlatform();  // for services that know no others: "ios" for whatever is not made for Android
}  // namespace Utils

}  // namespace toolkit
