// Whether the device has a network, and of which kind. No server is asked: a network without a way to the internet
// counts as well.
#pragma once

namespace toolkit::InternetManager {

enum class NetworkTypes { None, Mobile, WiFi };

NetworkTypes CheckInternetType();
inline NetworkTypes NetworkType() { return CheckInternetType(); }
inline bool CheckIsInternetConnected() { return CheckInternetType() != NetworkTypes::None; }
inline bool IsInternetWorking() { return CheckIsInternetConnected(); }

}  // namespace toolkit::InternetManager
