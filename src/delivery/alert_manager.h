// The device's own alerts about downloads: no network, no room, or something went wrong.
//
//   AlertManager::ShowNoInternetAlert({this, &Pack::Retry}, {this, &Pack::GiveUp});
//
// Who closes an alert without a button has said "ok". Only the question about the network comes back, for as long as
// there is none. Downloads wait while an alert is open.
#pragma once

#include <string>

#include "engine/base/events.h"
#include "engine/scene/world.h"

namespace delivery::AlertManager {

inline engine::PerRun<bool> s_isPopUpActive{false};       // until what its answer starts has begun
inline engine::PerRun<bool> s_alertButtonPressed{false};  // on the latest alert
inline bool IsPopUpShown() { return *s_isPopUpActive; }

void ShowInsufficientStorageAlert(engine::Callback<> positiveAction);
void ShowNoInternetAlert(engine::Callback<> positiveAction, engine::Callback<> negativeAction);  // "retry" and "ok"
void ShowNoInternetAlert(engine::Callback<> positiveAction);                                     // "ok"
void ShowDownloadFailedAlert(engine::Callback<> positiveAction);

}  // namespace delivery::AlertManager
