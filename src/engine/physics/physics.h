// Flat physics: what touches what, what falls, what lies under a point.
//
//   physics.SetBody(ball, {.kind = BodyKind::Falling});
//   physics.SetCollider(ballShape, ball, {CircleShape(0.4f)});
//   physics.Place(ball, toWorld, degrees);               // whenever its object was moved, before steps and questions
//   PhysicsNews step = physics.Step();
//   for (const BodyMove& move : step.moves) ...         // write the places back
//   for (const BodyTouch& touch : step.touches) ...      // tell; change here whatever you like
//
// A body is a thing with a place; it has any number of colliders. Both go by numbers that the caller chooses.
// Lengths are world units, time goes in steps of 1/60 s, and the same calls give the same result.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/physics/collider_shape.h"

class b2Body;
class b2Fixture;
class b2World;

namespace engine {

// ---- what there is

enum class BodyKind {
  Fixed,    // scenery: two fixed bodies never tell of each other
  Moved,    // by hand or tween; nothing stops it, and it tells of all that it touches
  Falling,  // by forces; solid things stop it
};

struct BodySettings {
  BodyKind kind = BodyKind::Moved;
  float gravityScale = 1;
  float mass = 1;
  float drag = 0;  // the part of its speed that it loses in a second, roughly
  float turnDrag = 0.05f;
  float friction = 0.4f;
  float bounce = 0;   // 1: comes back as fast as it came
  bool turns = true;  // false: keeps its angle whatever hits it
};

struct ColliderSettings {
  ColliderShape shape;
  bool trigger = false;  // tells who is inside and stops nobody
};

// ---- what a step tells

struct BodyMove {
  std::uint64_t body;
  Vec2 place;
  float degrees;
};

enum class BodyTouchPhase { Begin, Stay, End };  // Stay: in each step, for triggers only

// Each touch is told twice, once to either side.
struct BodyTouch {
  BodyTouchPhase phase;
  std::uint64_t collider, other;  // at the end of a touch one of them may be gone
  bool trigger;                   // one of the two is a trigger
  Vec2 normal;                    // from the other one to this one; only when solid things begin to touch
};

struct PhysicsNews {
  std::vector<BodyMove> moves;
  std::vector<BodyTouch> touches;
};

constexpr std::uint32_t kAllLayers = 0xffffffff;

class Physics {
 public:
  using Id = std::uint64_t;
  Physics();
  ~Physics();
  Physics(const Physics&) = delete;

  // Adds it, or changes it as it moves. A body that has colliders and no settings is a moved one.
  void SetBody(Id body, const BodySettings& settings);
  void RemoveBody(Id body);  // its colliders go too
  // `degrees` is the turn within `toWorld`; the rest (scale, mirroring, a squashed parent) goes into the shapes.
  void Place(Id body, const Affine& toWorld, float degrees);

  // Adds it, or changes it. Switch one off by taking it away: whoever touched it is told the end.
  void SetCollider(Id collider, Id body, const ColliderSettings& settings);
  void RemoveCollider(Id collider);

  // ---- pushing bodies around; without effect on fixed and unknown ones
  Vec2 Velocity(Id body) const;
  void SetVelocity(Id body, Vec2 unitsPerSecond);
  void SetTurnVelocity(Id body, float degreesPerSecond);
  void Push(Id body, Vec2 impulse);  // at once: a speed of impulse / mass
  // The next step carries it there, at most `longest` units (and never more than 2). A falling body is stopped by what
  // stands in its way, however thin, and slides along it. Afterwards it goes on as fast as before.
  void MoveTowards(Id body, Vec2 place, float longest);

  PhysicsNews Step();

 private:
  struct Body;
  struct Part;  // a collider
  struct Pair {
    Id first, second;
    bool trigger;
    Vec2 normal;  // from the second to the first
  };
  using Pairs = std::map<std::pair<std::uint64_t, std::uint64_t>, Pair>;  // by the order in which the colliders came
  class Filter;

  Body& BodyFor(Id id);
  Body* Find(Id id) const;
  Body* FindMovable(Id id) const;
  void Rebuild(Part& part);
  void Weigh(Body& body);
  bool MayTouch(const Part& a, const Part& b) const;
  void AddPair(Pairs& pairs, const Part& a, const Part& b, Vec2 normal) const;
  Pairs FindPairs() const;
  template <class F>
  void Visit(const Box& box, F visit) const;  // every piece whose bounds meet the box

  std::unique_ptr<Filter> filter_;
  std::unique_ptr<b2World> world_;
  std::map<Id, Body> bodies_;
  std::map<Id, Part> parts_;
  Pairs touching_;
  std::uint64_t partsMade_ = 0;
};

}  // namespace engine
