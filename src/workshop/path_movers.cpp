/*
 * Moves objects along lines in two ways. MovableObject runs a coroutine that steps through Bezier
 * curves at the pace of physics, while PointFollowPath answers pointer events by setting its
 * handle on the path's vertex closest to the finger.
 */
#include "workshop/path_movers.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"

namespace workshop {
namespace {
const Registered<BezierPath> kBezierPath("workshop/BezierPath");
const Registered<MovableObject> kMovableObject("workshop/MovableObject");
const Registered<PointFollowPath> kPointFollowPath("workshop/PointFollowPath");

// A cubic Bezier curve. The four weights add up to 1: t = 0 gives the first point, t = 1 the last,
// and t = 0.5 mixes them as 1/8, 3/8, 3/8 and 1/8.
Vec2 PointOnCurve(const Vec2 (&p)[4], float t) {
  const float s = 1 - t;
  return p[0] * (s * s * s) + p[1] * (3 * s * s * t) + p[2] * (3 * s * t * t) + p[3] * (t * t * t);
}

constexpr float kLongestReach = 1;  // world units between the finger and the handle
}  // namespace

// ---- by itself

void MovableObject::Fields(FieldList& f) {
  f("bezierPaths", bezierPaths)("pauseBetweenPaths", pauseBetweenPaths)("speedCurve", speedCurve)("speed", speed);
  f("object", object)("zRotation", zRotation);
}

Routine MovableObject::Route() {
  const ValueCurve curve(speedCurve);
  while (!bezierPaths.empty())
    for (const Ref<BezierPath> path : std::vector(bezierPaths)) {
      Vec2 points[4];
      // Read once for each curve, so points that move during a pass count from the next one. Fewer
      // than four make at() throw.
      for (std::size_t i = 0; i < 4; ++i) points[i] = path->points.at(i)->LocalPosition().XY();
      for (float part = 0; part < 1;) {
        part += speed * curve.At(kPhysicsStep);
        GoTo(PointOnCurve(points, part));
        co_await PhysicsStep();
      }
      co_await Seconds(pauseBetweenPaths);
    }
}

void MovableObject::GoTo(Vec2 place) {
  const Vec2 way = place - object->LocalPosition().XY();
  // The angle is measured from the x axis, and taking off 90 turns the upper side forward: a move
  // to the right gives -90. Without a move there is no direction, so the old angle stays.
  if (way != Vec2{}) object->SetAngle(std::atan2(way.y, way.x) / kDegreesToRadians - 90 + zRotation);
  object->SetLocalPosition(Vec3(place, 0));
}

// ---- under a finger

void PointFollowPath::OnStart() {
  positions_ = Path(path).Placed(Object().ToWorld());
  Place(positions_.Vertex(0));
}

void PointFollowPath::OnPointerDown(Pointer&) { Log("Touched"); }

void PointFollowPath::OnDrag(Pointer& pointer) {
  Log("asadasda");
  const Vec2 finger = Camera::Main()->ToWorld(pointer.place);
  // Measured from where the handle is now, before it moves. Once lost, the finger stays lost even
  // if it comes back near, and the handle keeps its last point until OnPointerUp.
  if (Distance(finger, handle->Position().XY()) > kLongestReach) isLost_ = true;
  Place(isLost_ ? lastPoint_ : positions_.Vertex(positions_.ClosestVertex(finger)));
}

void PointFollowPath::OnPointerUp(Pointer&) {
  Log("Touch up");
  isLost_ = false;
}

void PointFollowPath::Place(Vec2 point) {
  lastPoint_ = point;
  if (handle) handle->SetPosition(Vec3(point, 0));
}

}  // namespace workshop
