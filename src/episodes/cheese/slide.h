// The sliders of this episode follow a finger by its x alone, however high it strays.
#pragma once

#include <cmath>

#include "engine/paths.h"

namespace cheese {

// The point of the path that is nearest in x, the earlier one of two. Never the last: a slider is drawn there when it
// comes near.
inline int NearestAcross(const engine::Path& path, float x) {
  int nearest = 0;
  const auto distance = [&](int point) { return std::fabs(x - path.Vertex(point).x); };
  for (int i = 1; i < path.Count() - 1; ++i)
    if (distance(i) < distance(nearest)) nearest = i;
  return nearest;
}

}  // namespace cheese
