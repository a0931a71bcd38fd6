// The time of day, in seconds since 1970. A test brings its own:  *Clock = [] { return g_now; };
#pragma once

#include <chrono>
#include <ctime>

#include "engine/scene/world.h"

namespace engagement {

inline engine::PerRun<double (*)()> Clock{
    [] { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); }};

inline std::time_t WholeSecondsNow() { return static_cast<std::time_t>((*Clock)()); }

}  // namespace engagement
