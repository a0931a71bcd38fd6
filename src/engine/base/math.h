// Points, colours and flat transforms: the small change that every other part of the layer pays with.
#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

constexpr float kPi = 3.14159265358979f;
constexpr float kDegreesToRadians = kPi / 180.0f;

struct Vec2 {
  float x = 0, y = 0;
  friend bool operator==(const Vec2&, const Vec2&) = default;
  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator*(float f) const { return {x * f, y * f}; }
  Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  Vec2 operator/(float f) const { return {x / f, y / f}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  float Length() const { return std::hypot(x, y); }
};

// A place in the world: x to the right, y up, z is a plain depth (smaller is nearer to the eye).
struct Vec3 {
  float x = 0, y = 0, z = 0;
  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 p, float z = 0) : x(p.x), y(p.y), z(z) {}
  friend bool operator==(const Vec3&, const Vec3&) = default;
  constexpr Vec2 XY() const { return {x, y}; }
  Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

// Channels from 0 to 1, not premultiplied.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
  friend bool operator==(const Colour&, const Colour&) = default;
  Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};
inline Colour Lerp(Colour a, Colour b, float t) {
  return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
constexpr Colour kWhite{1, 1, 1, 1};

// An upright box, given by two corners.
struct Box {
  Vec2 min, max;
  friend bool operator==(const Box&, const Box&) = default;
  static Box Around(Vec2 centre, Vec2 size) { return {centre - size / 2, centre + size / 2}; }
  Vec2 Centre() const { return (min + max) / 2; }
  Vec2 Size() const { return max - min; }
  bool Contains(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
  bool Overlaps(const Box& o) const {
    return min.x <= o.max.x && o.min.x <= max.x && min.y <= o.max.y && o.min.y <= max.y;
  }
  void Include(Vec2 p) {
    min = {std::fmin(min.x, p.x), std::fmin(min.y, p.y)};
    max = {std::fmax(max.x, p.x), std::fmax(max.y, p.y)};
  }
};

// A flat transform: (x, y) -> (a x + c y + tx, b x + d y + ty).
struct Affine {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  static Affine Place(Vec2 at, float degrees, Vec2 scale) {
    const float turn = degrees * kDegreesToRadians, cosine = std::cos(turn), sine = std::sin(turn);
    return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, at.x, at.y};
  }
  Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  Box ApplyToBox(const Box& box) const {  // the upright one around the turned one
    Box around{Apply(box.min), Apply(box.min)};
    for (const Vec2 corner : {box.max, Vec2{box.min.x, box.max.y}, Vec2{box.max.x, box.min.y}})
      around.Include(Apply(corner));
    return around;
  }
  Vec2 ApplyToDirection(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }
  // First the right one, then the left one.
  Affine operator*(const Affine& o) const {
    return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
            b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
  }
  float LargerScale() const { return std::max(std::hypot(a, b), std::hypot(c, d)); }
  bool HasInverse() const { return std::fabs(a * d - b * c) >= 1e-12f; }
  // A squashed transform (scale 0) has no way back; it answers with the middle of what it shows.
  Affine Inverse() const {
    const float area = a * d - b * c;
    if (!HasInverse()) return {0, 0, 0, 0, 0, 0};
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
  }
};

}  // namespace engine
