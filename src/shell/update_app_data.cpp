#include "shell/update_app_data.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/machine/device.h"

namespace shell {

StoreType UpdateAppExtensions::CurrentStoreType() {
  const std::string& store = engine::Device().store;
  return store == "android" ? StoreType::GooglePlay : store == "amazon" ? StoreType::Amazon : StoreType::IOS;
}

std::string UpdateAppExtensions::GetPlatformName(StoreType store) {
  constexpr const char* kNames[] = {"ios", "android", "amazon"};
  return kNames[static_cast<int>(store)];
}

std::string UpdateAppData::GetStoreLink() const {
  const auto link =
      std::ranges::find(_updateDataLinks, UpdateAppExtensions::CurrentStoreType(), &UpdateDataLink::_storePlatform);
  if (link != _updateDataLinks.end()) return link->_storeUrl;
  engine::LogError("[UpdateAppData] Platform not found, return empty link");
  return "";
}

}  // namespace shell
