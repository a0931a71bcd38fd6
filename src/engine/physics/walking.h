// Ground to walk on, walls on it, and walkers who find their way.
//
//   {"name": "meadow", "BoxCollider": {"size": [19, 10]}, "WalkGround": {"clearance": 0.3}}
//   {"name": "maze/hedge", "Sprite": {"picture": "./pictures/hedge"}, "Wall": {}}
//   {"name": "pexo", "WalkAgent": {"speed": 2}}
//
//   agent->GoTo(finger);          // all that surface.h says of a Walker
//   ground->Bake();               // after walls have come, gone or moved
//
// Tweens may carry a walker at any time, also over walls: it goes on from where it was put.
#pragma once

#include "engine/physics/surface.h"
#include "engine/scene/scene.h"

namespace engine {

// Nobody walks through its object, as long as that is active. It is as large as the object's collider (which may be
// switched off), or else its picture.
class Wall : public Component {};

// Walkable are its object and the colliders below it that are no walls.
class WalkGround : public Component {
 public:
  void Fields(FieldList& f) override;

  float clearance = 0.25f;       // how far walkers keep from each edge
  bool Bake();                   // from the scene as it stands; false when there is no room to walk
  const WalkSurface& Surface();  // baked when it is needed for the first time

 private:
  WalkSurface surface_;
};

class WalkAgent : public Component, public Walker {
 public:
  void Fields(FieldList& f) override;
  void OnUpdate() override;
  void OnDisabled() override { Stay(); }

  Ref<WalkGround> ground;              // none: the first active one
  std::vector<Vec2> FindWay(Vec2 to);  // the corners, from where it is

 private:
  Ref<WalkGround> Ground();
};

}  // namespace engine
