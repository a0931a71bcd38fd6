// The shapes of things that are touched: by fingers, by each other.
#pragma once

#include <vector>

#include "engine/base/math.h"

namespace engine {

// A circle, or a polygon (also a hollow one, such as the outline of a picture), in its body's own units.
struct ColliderShape {
  float radius = 0;  // of a circle...
  Vec2 centre;
  std::vector<Vec2> points;  // ...or the corners, in order
};
ColliderShape CircleShape(float radius, Vec2 offset = {});
ColliderShape BoxShape(Vec2 size, Vec2 offset = {});
ColliderShape PolygonShape(std::vector<Vec2> points, Vec2 offset = {});

// These need no physics and always answer for the place that they are given. A circle stays one: it takes the larger
// scale. What is squashed to nothing contains nothing.
std::vector<Vec2> Outline(const ColliderShape& shape, const Affine& toWorld);  // a circle as 24 corners
Box BoundsOf(const ColliderShape& shape, const Affine& toWorld);
bool Contains(const ColliderShape& shape, const Affine& toWorld, Vec2 point);
Vec2 ClosestPoint(const ColliderShape& shape, const Affine& toWorld, Vec2 point);  // the point itself when inside

}  // namespace engine
