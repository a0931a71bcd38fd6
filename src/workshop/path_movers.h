// Things that move along lines: by themselves, or under a finger.
//
// Instead of these the games use minigame/kit/path_tracing.h and MoveAlong: engine/scene/tweens.h.
#pragma once

#include <vector>

#include "engine/scene/paths.h"
#include "engine/scene/scene.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace workshop {
using namespace engine;

// One curve, given by the local places of four objects: its start, the two handles and its end.
class BezierPath : public Component {
 public:
  void Fields(FieldList& f) override { f("points", points); }
  std::vector<Ref<SceneObject>> points;
};

// Drives an object along its curves, one after the other and again from the first, for as long as it is switched on.
// Each time that begins anew.
class MovableObject : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnEnabled() override { Run(Route()); }
  void OnDisabled() override { StopRoutines(); }

  std::vector<Ref<BezierPath>> bezierPaths;
  float pauseBetweenPaths = 0;  // seconds, after each curve
  // How far it goes in a step of so many seconds: 1 is a whole curve. At first straight, so that a curve takes 1 second.
  std::vector<CurveKey> speedCurve{{-1, -1}, {0, 0}, {1, 1}, {2, 2}};
  float speed = 1;  // times that
  Ref<SceneObject> object;
  float zRotation = 0;  // degrees; at 0 its upper side goes ahead

 private:
  Routine Route();
  void GoTo(Vec2 place);
};

// A handle that a finger draws along a path. It loses a finger that jumps away, until the next press.
class PointFollowPath : public Component {
 public:
  void Fields(FieldList& f) override { f("handle", handle)("path", path); }
  void OnStart() override;
  void OnPointerDown(Pointer&) override;
  void OnDrag(Pointer& pointer) override;
  void OnPointerUp(Pointer&) override;

  Ref<SceneObject> handle;
  std::vector<PathAnchor> path;  // in the units of this object

 private:
  void Place(Vec2 point);
  Path positions_;  // in the world
  Vec2 lastPoint_;
  bool isLost_ = false;
};

}  // namespace workshop
