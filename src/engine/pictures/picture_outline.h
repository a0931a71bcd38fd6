// The outline of what a picture shows.
#pragma once

#include <vector>

#include "engine/pictures/pictures.h"

namespace engine {

// Around the largest piece that is at least half opaque, in picture units, with few corners. Empty when there is none.
std::vector<Vec2> OutlineOf(const Picture& picture);

}  // namespace engine
