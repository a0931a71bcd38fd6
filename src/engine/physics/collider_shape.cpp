/*
 * Builds circles and polygons and answers geometric questions about them in world coordinates. A
 * shape without points counts as a circle, and each question branches on that. ClosestPoint()
 * relies on Contains() to deal with the points inside first.
 */
#include "engine/physics/collider_shape.h"

#include <algorithm>
#include <cmath>

namespace engine {

constexpr int kCircleCorners = 24;

ColliderShape CircleShape(float radius, Vec2 offset) { return {radius, offset, {}}; }

ColliderShape BoxShape(Vec2 size, Vec2 offset) {
  const Vec2 half = size / 2;
  return PolygonShape({-half, {half.x, -half.y}, half, {-half.x, half.y}}, offset);
}

ColliderShape PolygonShape(std::vector<Vec2> points, Vec2 offset) {
  // The offset goes into the corners themselves; the centre stays at zero and is not read for a
  // polygon.
  for (Vec2& p : points) p += offset;
  return {0, {}, std::move(points)};
}

std::vector<Vec2> Outline(const ColliderShape& shape, const Affine& toWorld) {
  std::vector<Vec2> outline;
  for (const Vec2 p : shape.points) outline.push_back(toWorld.Apply(p));
  if (!outline.empty()) return outline;
  const Vec2 centre = toWorld.Apply(shape.centre);
  const float radius = shape.radius * toWorld.LargerScale();
  for (int i = 0; i < kCircleCorners; ++i) {
    const float turn = 2 * kPi * static_cast<float>(i) / kCircleCorners;
    outline.push_back(centre + Vec2{std::cos(turn), std::sin(turn)} * radius);
  }
  return outline;
}

Box BoundsOf(const ColliderShape& shape, const Affine& toWorld) {
  if (shape.points.empty()) {
    const float width = 2 * shape.radius * toWorld.LargerScale();
    return Box::Around(toWorld.Apply(shape.centre), {width, width});
  }
  // Starts from a real corner, so that the box does not take in the origin by accident.
  const Vec2 first = toWorld.Apply(shape.points[0]);
  Box bounds{first, first};
  for (const Vec2 p : shape.points) bounds.Include(toWorld.Apply(p));
  return bounds;
}

bool Contains(const ColliderShape& shape, const Affine& toWorld, Vec2 point) {
  if (shape.points.empty()) {
    const float radius = shape.radius * toWorld.LargerScale();
    return radius > 0 && Distance(point, toWorld.Apply(shape.centre)) <= radius;
  }
  // Counts the sides that a ray to the right of the point crosses; an odd number means inside. A
  // side is only divided by its height when its ends lie on different sides of point.y, so that
  // height is not 0 there.
  bool inside = false;
  Vec2 a = toWorld.Apply(shape.points.back());
  for (const Vec2 corner : shape.points) {
    const Vec2 b = toWorld.Apply(corner);
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
      inside = !inside;
    a = b;
  }
  return inside;
}

Vec2 ClosestPoint(const ColliderShape& shape, const Affine& toWorld, Vec2 point) {
  if (Contains(shape, toWorld, point)) return point;
  if (shape.points.empty()) {
    const Vec2 centre = toWorld.Apply(shape.centre), way = point - centre;
    const float length = way.Length();
    return length > 0 ? centre + way * (shape.radius * toWorld.LargerScale() / length) : centre;
  }
  Vec2 a = toWorld.Apply(shape.points.back()), best = a;
  for (const Vec2 corner : shape.points) {
    const Vec2 b = toWorld.Apply(corner), side = b - a;
    // This is the squared length. For the side (0, 0) to (4, 0) and the point (6, 3) the share is
    // 24 / 16 = 1.5, held to 1, which gives the corner (4, 0).
    const float length = Dot(side, side);
    const Vec2 near = length > 0 ? a + side * std::clamp(Dot(point - a, side) / length, 0.0f, 1.0f) : a;
    if (Distance(near, point) < Distance(best, point)) best = near;
    a = b;
  }
  return best;
}

}  // namespace engine
