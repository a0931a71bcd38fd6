#pragma once

#include "engine/world.h"

namespace parents::SettingsController {

// Parents have switched the seasonal theme. The new choice is stored already.
inline engine::PerRun<engine::Event<>> OnThematicToggleSwitchedAction;

}  // namespace parents::SettingsController
