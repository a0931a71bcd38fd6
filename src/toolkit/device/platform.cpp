/*
 * Turns the store named by the device into an enum value or a word, reading it anew on each call.
 */
#include "toolkit/device/platform.h"

#include "engine/base/log.h"
#include "engine/machine/device.h"

namespace toolkit::Utils {

AppPlatform GetPlatform() {
  const std::string& store = engine::Device().store;
  if (store == "android") return AppPlatform::Android;
  if (store == "amazon") return AppPlatform::Amazon;
  if (store == "ios") return AppPlatform::IOS;
  // Logged on every call with an unknown store, including those through GetPlatformString.
  engine::LogError("[Unknown platform]");
  return AppPlatform::Unknown;
}

std::string GetPlatformString() {
  switch (GetPlatform()) {
    case AppPlatform::Android: return "android";
    case AppPlatform::Amazon: return "amazon";
    case AppPlatform::IOS: return "ios";
    case AppPlatform::Unknown: break;
  }
  return "unknown";
}

std::string GetServicePlatform() {
  const std::string& store = engine::Device().store;
  // Works from the store itself, so a store called "web" becomes "ios" without the error that
  // GetPlatform would log.
  return store == "android" || store == "amazon" ? store : "ios";
}

}  // namespace toolkit::Utils
