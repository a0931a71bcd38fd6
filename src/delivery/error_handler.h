// What a person is asked when a download fails that they look at.
#pragma once

#include "delivery/bundle_data.h"
#include "engine/base/events.h"

namespace delivery::ErrorHandler {

// Only without a network there is a choice: "ok" gives up, "retry" does not. Anything else is told, and has no consequence.
void HandleErrorAlert(ErrorType errorType, engine::Callback<> actionOnAgree, engine::Callback<> actionOnRetry);

}  // namespace delivery::ErrorHandler
