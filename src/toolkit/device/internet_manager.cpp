/*
 * Translates the engine's kind of network into the toolkit's, asking afresh on each call; no
 * network gives None.
 */
#include "toolkit/device/internet_manager.h"

#include "engine/machine/device.h"

toolkit::InternetManager::NetworkTypes toolkit::InternetManager::CheckInternetType() {
  switch (engine::ReachableNetwork()) {
    case engine::Network::Local: return NetworkTypes::WiFi;
    case engine::Network::Mobile: return NetworkTypes::Mobile;
    case engine::Network::None: break;
  }
  return NetworkTypes::None;
}
