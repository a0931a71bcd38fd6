// Small helpers for points, colours and lists.
#pragma once

#include <cmath>

#include "engine/math.h"
#include "engine/world.h"

namespace toolkit {

namespace Extensions {
inline float MagnitudeXY(engine::Vec3 vector) { return vector.XY().Length(); }  // the depth does not count
inline engine::Vec3 WithZ(engine::Vec3 vector, float z) { return {vector.x, vector.y, z}; }
inline engine::Colour WithA(engine::Colour color, float alpha) { return color.WithAlpha(alpha); }
}  // namespace Extensions

namespace ListExtension {
using engine::Shuffle;
template <class List>
List Copy(const List& list) {
  return list;
}
}  // namespace ListExtension

}  // namespace toolkit
