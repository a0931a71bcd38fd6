// Colliders: what a finger can touch in the world, what tells of whom it meets, and what falls and bumps.
//
//   {"name": "banana", "Sprite": {"picture": "things/banana"}, "BoxCollider": {}}      // as large as its picture
//   {"name": "basket", "BoxCollider": {"size": [3, 1], "offset": [0, 0.5], "trigger": true}, "night.game1/Basket": {}}
//   {"name": "ball", "CircleCollider": {}, "Body": {"kind": "Falling", "bounce": 0.5}}
//   {"name": "camera", "Camera": {}, "PhysicsRaycaster": {}}                           // fingers reach them all
//
//   void Basket::OnTriggerEnter(Collider& other) { ... }     // also OnTriggerStay and OnTriggerExit
//   void Ball::OnCollision(Contact& contact) { ... }         // solid things begin to touch, one of them with a body
//
// Whatever moved an object, its colliders are where it is: questions see it at once, hooks come with the next physics
// step. Lengths are units of the object itself, before any scaling.
#pragma once

#include <optional>
#include <vector>

#include "engine/physics/physics.h"
#include "engine/pictures/pictures.h"
#include "engine/screen/input.h"

namespace engine {

// Switched off it is not there for fingers, questions and others; it still knows its own place and form.
class Collider : public Component {
 public:
  void Fields(FieldList& f) override { f("offset", offset)("trigger", trigger); }
  void OnEnabled() override;

  Vec2 offset;
  bool trigger = false;  // tells who is inside and stops nobody
  virtual ColliderShape Shape() const = 0;

  Box Bounds() const { return BoundsOf(Shape(), Object().ToWorld()); }  // in the world
  bool Contains(Vec2 point) const { return engine::Contains(Shape(), Object().ToWorld(), point); }
  Vec2 ClosestPoint(Vec2 point) const { return engine::ClosestPoint(Shape(), Object().ToWorld(), point); }

 protected:
  // Of what its object shows: a sprite, a figure as it stood when it was first asked for, or a rectangle of a canvas.
  Box ShownArea() const;

 private:
  friend class ColliderWorld;
  std::uint64_t id_ = 0;
  mutable std::optional<Box> figureArea_;
};

class BoxCollider : public Collider {
 public:
  void Fields(FieldList& f) override;
  ColliderShape Shape() const override;
  Vec2 Size() const { return size_ == Vec2{} ? ShownArea().Size() : size_; }
  void SetSize(Vec2 size) { size_ = size; }  // nothing: as large as what its object shows

 private:
  Vec2 size_;
};

class CircleCollider : public Collider {
 public:
  void Fields(FieldList& f) override;
  ColliderShape Shape() const override;
  float radius = 0;  // 0: around what its object shows
};

class PolygonCollider : public Collider {
 public:
  void Fields(FieldList& f) override;
  ColliderShape Shape() const override;
  std::vector<Vec2> points;  // in order; none: the outline of its object's picture

 private:
  mutable std::vector<Vec2> outline_;
  mutable PictureRef outlineOf_;
};

// The other one is there for the length of the call.
struct Contact {
  Collider& own;
  Collider& other;
  Vec2 normal;  // from the other one to this one
};

// How an object moves, with all colliders on it and below it. Objects without one are moved by hand or tween.
// Switch `kind` and the other settings at any time.
class Body : public Component, public BodySettings {
 public:
  void Fields(FieldList& f) override;
  void OnEnabled() override;

  Vec2 Velocity() const;
  void SetVelocity(Vec2 unitsPerSecond);
  void SetTurnVelocity(float degreesPerSecond);
  void Push(Vec2 impulse);  // at once: a speed of impulse / mass
  // The next physics step carries it there, at most so far; solid things stop a falling one.
  void MoveTowards(Vec2 place, float longest);
};
template <>
struct EnumNames<BodyKind> {
  static constexpr const char* kNames[] = {"Fixed", "Moved", "Falling"};
};

// ---- questions; the topmost drawn comes first. `layers`: a bit for each physics layer.
std::vector<Ref<Collider>> CollidersAt(Vec2 point, std::uint32_t layers = kAllLayers);
Ref<Collider> TopmostColliderAt(Vec2 point, std::uint32_t layers = kAllLayers);  // or none

constexpr float kGravity = 9.81f;  // units a second squared

// Fingers reach colliders through it. Switched off it refuses new presses; drags under way go on.
class PhysicsRaycaster : public Raycaster {
 public:
  void Find(Vec2 screenPoint, std::vector<Hit>& hits) override;
};

}  // namespace engine
