// Lets the world live for so many seconds, at least one frame.
#pragma once

#include <algorithm>
#include <cmath>

#include "engine/scene/world.h"

inline void StepFor(double seconds) {
  for (int frames = std::max(1, static_cast<int>(std::lround(seconds * 60))); frames-- > 0;)
    engine::World::Now().Step();
}
