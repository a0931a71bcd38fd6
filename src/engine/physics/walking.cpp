/*
 * Gathers outlines from colliders and pictures in the scene, bakes them into a surface when one is
 * first asked for, and moves agents over it. An agent fetches the surface from its ground at each
 * step, so a new bake reaches it by itself. Its place is read from the object every time and
 * written back only when it has changed.
 */
#include "engine/physics/walking.h"

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

const Registered<Wall> kWall("Wall");
const Registered<WalkGround> kWalkGround("WalkGround");
const Registered<WalkAgent> kWalkAgent("WalkAgent");

void AddOutline(const SceneObject& object, std::vector<std::vector<Vec2>>& outlines) {
  if (const auto collider = object.Get<Collider>()) outlines.push_back(Outline(collider->Shape(), object.ToWorld()));
  else if (const auto sprite = object.Get<Sprite>())
    outlines.push_back(Outline(BoxShape(sprite->Size()), object.ToWorld()));
}

}  // namespace

void WalkGround::Fields(FieldList& f) { f("clearance", clearance).Does("Bake", &WalkGround::Bake); }

bool WalkGround::Bake() {
  SurfaceOutlines outlines;
  AddOutline(Object(), outlines.areas);
  for (const auto& collider : Object().GetBelow<Collider>()) {
    const SceneObject& part = collider->Object();
    // The ground's own outline is in already, and walls are gathered below, from all roots.
    if (&part != &Object() && !part.Get<Wall>()) AddOutline(part, outlines.areas);
  }
  for (const auto& root : World::Now().Roots())
    for (const auto& wall : root->GetBelow<Wall>())
      if (wall->IsOn()) AddOutline(wall->Object(), outlines.walls);
  return surface_.Bake(outlines, clearance);
}

const WalkSurface& WalkGround::Surface() {
  if (surface_.Bakes() == 0) Bake();
  return surface_;
}

void WalkAgent::Fields(FieldList& f) {
  f("speed", speed)("acceleration", acceleration)("stopped", stopped)("ground", ground);
}

Ref<WalkGround> WalkAgent::Ground() {
  if (!ground) ground = FirstInScene<WalkGround>();
  return ground;
}

void WalkAgent::OnUpdate() {
  // Without a destination it still steps while it has velocity left. Ground() also fills in
  // `ground`, which the next line uses.
  if ((!IsOnItsWay() && Velocity() == Vec2{}) || !Ground()) return;
  const Vec2 place = Object().Position().XY(), next = Step(ground->Surface(), place, FrameSeconds());
  if (next != place) Object().SetPosition(next);
}

std::vector<Vec2> WalkAgent::FindWay(Vec2 to) {
  return Ground() ? ground->Surface().FindPath(Object().Position().XY(), to) : std::vector<Vec2>();
}

}  // namespace engine
