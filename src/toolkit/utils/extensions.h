// Small helpers for points and numbers.
#pragma once

#include <charconv>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/base/math.h"
#include "engine/scene/world.h"

namespace toolkit {

inline int ReadNumber(const std::string& digits) {  // a whole number and nothing else, or it throws
  int number = 0;
  const char* end = digits.data() + digits.size();
  const auto read = std::from_chars(digits.data(), end, number);
  if (read.ec != std::errc() || read.ptr != end) throw std::invalid_argument("\"" + digits + "\" is no whole number");
  return number;
}

namespace Extensions {
inline float MagnitudeXY(engine::Vec3 vector) { return vector.XY().Length(); }  // the depth does not count
inline engine::Vec3 WithZ(engine::Vec3 vector, float z) { return {vector.x, vector.y, z}; }
}  // namespace Extensions

}  // namespace toolkit
