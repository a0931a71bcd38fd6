// Colliders: what a finger can touch in the world, and places that know what lies in them.
//
//   {"name": "banana", "Sprite": {"picture": "things/banana"}, "BoxCollider": {}}          // as large as its picture
//   {"name": "camera", "Camera": {}, "PhysicsRaycaster": {}}                               // fingers reach them all
//
// They answer for where their object is at this moment, also in the frame in which it was moved. Switched off they are
// not there. Lengths are world units, before any scaling of the object.
#pragma once

#include <vector>

#include "engine/input.h"
#include "engine/physics.h"

namespace engine {

class Collider : public Component {
 public:
  void Fields(FieldList& f) override { f("offset", offset); }
  void OnEnabled() override;

  Vec2 offset;
  virtual ColliderShape Shape() const = 0;
  Box Bounds() const { return BoundsOf(Shape(), Object().ToWorld()); }  // in the world
  bool Contains(Vec2 point) const { return IsWorking() && engine::Contains(Shape(), Object().ToWorld(), point); }
};

class BoxCollider : public Collider {
 public:
  void Fields(FieldList& f) override;
  ColliderShape Shape() const override { return BoxShape(Size(), offset); }

  Vec2 Size() const;  // unless it was given one: that of the picture on its object
  void SetSize(Vec2 size) { size_ = size; }

 private:
  Vec2 size_;
};

class CircleCollider : public Collider {
 public:
  void Fields(FieldList& f) override;
  ColliderShape Shape() const override { return CircleShape(radius, offset); }
  float radius = 0.5f;
};

class PolygonCollider : public Collider {
 public:
  void Fields(FieldList& f) override;
  ColliderShape Shape() const override { return PolygonShape(points, offset); }
  std::vector<Vec2> points;  // in order
};

// What contains a point of the world, in the order in which they came. `layers`: a bit for each physics layer.
std::vector<Ref<Collider>> CollidersAt(Vec2 point, std::uint32_t layers = kAllLayers);
Ref<Collider> TopmostColliderAt(Vec2 point, std::uint32_t layers = kAllLayers);  // as they are drawn; or none

class PhysicsRaycaster : public Raycaster {
 public:
  void Find(Vec2 screenPoint, std::vector<Hit>& hits) override;
};

}  // namespace engine
