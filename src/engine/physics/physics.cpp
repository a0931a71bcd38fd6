/*
 * Keeps a Box2D world behind bodies and colliders that callers know by number. Place splits a
 * transform: turn and position go to the Box2D body, scale and mirroring are worked into the
 * shapes, which are then built anew. Step turns wishes to move into speeds, runs the world for one
 * tick, and compares who touches now with who touched after the tick before to tell beginnings,
 * stays and ends. Bodies and colliders point at each other and the Box2D pieces point back at
 * their collider, so all three must be changed together.
 */
#include "engine/physics/physics.h"

#include <box2d/b2_distance.h>
#include <box2d/box2d.h>

#include <algorithm>
#include <cfloat>

namespace engine {
namespace {

constexpr float kStepSeconds = 1.0f / 60;
constexpr float kThinnest = 0.01f;  // thinner pieces make Box2D stumble

b2Vec2 To(Vec2 p) { return {p.x, p.y}; }
Vec2 From(const b2Vec2& p) { return {p.x, p.y}; }
float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

// Positive when the corners run counter-clockwise, negative when clockwise. The square (0,0),
// (1,0), (1,1), (0,1) adds up 0 + 1 + 1 + 0 = 2, which gives an area of 1.
float SignedArea(const std::vector<Vec2>& points) {
  float twice = 0;
  for (std::size_t i = 0; i < points.size(); ++i) twice += Cross(points[i], points[(i + 1) % points.size()]);
  return twice / 2;
}

// The area is measured against the greatest distance between two corners, so long slivers fail as
// well as tiny pieces: one that is 2 units long needs an area above 0.02. Clockwise pieces have a
// negative area and fail too.
bool IsSound(const std::vector<Vec2>& convex) {
  if (convex.size() < 3) return false;
  float longest = 0;
  for (const Vec2 a : convex)
    for (const Vec2 b : convex) longest = std::max(longest, Distance(a, b));
  return SignedArea(convex) > longest * kThinnest;
}

// No corner may turn right; flat corners pass. The turns of a plain convex outline add up to 2 pi,
// those of a five-pointed star drawn in one stroke to 4 pi although it too turns only left, and
// the limit of 3 pi lies between them.
bool IsConvex(const std::vector<Vec2>& points) {  // they run counter-clockwise
  float turned = 0;
  for (std::size_t i = 0, n = points.size(); i < n; ++i) {
    const Vec2 in = points[(i + 1) % n] - points[i], out = points[(i + 2) % n] - points[(i + 1) % n];
    if (Cross(in, out) < 0) return false;
    turned += std::atan2(Cross(in, out), Dot(in, out));
  }
  return turned < 3 * kPi;  // a star turns more than once
}

// The corners must run counter-clockwise. Points on an edge count as inside.
bool IsInTriangle(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
  return Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0;
}

// Box2D takes convex pieces of up to eight corners; anything else is cut into triangles, ear by ear.
std::vector<std::vector<Vec2>> ConvexPieces(std::vector<Vec2> points) {
  // Mirroring reverses the direction of an outline, and all tests below expect counter-clockwise
  // corners.
  if (SignedArea(points) < 0) std::reverse(points.begin(), points.end());
  if (points.size() <= b2_maxPolygonVertices && IsConvex(points)) return {points};
  std::vector<std::vector<Vec2>> pieces;
  while (points.size() > 3) {
    const std::size_t n = points.size();
    // n stands for no ear found yet, and also ends the search as soon as there is one.
    std::size_t ear = n;
    for (std::size_t i = 0; i < n && ear == n; ++i) {
      const Vec2 a = points[(i + n - 1) % n], b = points[i], c = points[(i + 1) % n];
      // A corner that turns right or runs straight on cannot be cut off as a triangle.
      if (Cross(b - a, c - b) <= 0) continue;
      // Corners are compared by place, not by index, so a second point at the same spot as a
      // corner of the ear does not block it.
      const bool isFree = std::none_of(points.begin(), points.end(),
                                       [&](Vec2 p) { return p != a && p != b && p != c && IsInTriangle(p, a, b, c); });
      if (isFree) ear = i;
    }
    if (ear == n) {  // only flat or crossing corners are left: drop one and go on
      // Each round of the loop takes away one point, here or at the ear below, so it ends for
      // crossed outlines too.
      points.erase(points.begin());
      continue;
    }
    pieces.push_back({points[(ear + n - 1) % n], points[ear], points[(ear + 1) % n]});
    points.erase(points.begin() + static_cast<std::ptrdiff_t>(ear));
  }
  // May be flat or have too few corners; Rebuild sorts such pieces out with IsSound.
  pieces.push_back(points);
  return pieces;
}

// One sum is enough: a NaN or an infinity in it can't be cancelled by the other numbers.
bool IsFinite(const Affine& m) { return std::isfinite(m.a + m.b + m.c + m.d + m.tx + m.ty); }

// Box2D's own test adds a skin around polygons, which would let neighbours in a grid touch.
bool Overlap(const b2Fixture& a, const b2Fixture& b) {
  b2DistanceInput input;
  input.proxyA.Set(a.GetShape(), 0);
  input.proxyB.Set(b.GetShape(), 0);
  // A polygon's radius is only its skin, but a circle's radius is the circle itself and has to
  // stay.
  if (a.GetType() == b2Shape::e_polygon) input.proxyA.m_radius = 0;
  if (b.GetType() == b2Shape::e_polygon) input.proxyB.m_radius = 0;
  input.transformA = a.GetBody()->GetTransform();
  input.transformB = b.GetBody()->GetTransform();
  input.useRadii = true;
  b2SimplexCache cache;
  cache.count = 0;
  b2DistanceOutput output;
  b2Distance(&output, &cache, &input);
  // Gaps of up to about a millionth of a unit still count as touching, which absorbs rounding.
  return output.distance < 10 * b2_epsilon;
}

// From b to a, for two that overlap.
Vec2 NormalBetween(const b2Fixture& a, const b2Fixture& b) {
  // Box2D has a test for polygon against circle but none the other way round, so the two change
  // places and the answer is turned about.
  if (a.GetType() == b2Shape::e_circle && b.GetType() == b2Shape::e_polygon) return -NormalBetween(b, a);
  const b2Transform &placeA = a.GetBody()->GetTransform(), &placeB = b.GetBody()->GetTransform();
  b2Manifold manifold;
  manifold.pointCount = 0;
  if (a.GetType() == b2Shape::e_circle)
    b2CollideCircles(&manifold, static_cast<const b2CircleShape*>(a.GetShape()), placeA,
                     static_cast<const b2CircleShape*>(b.GetShape()), placeB);
  else if (b.GetType() == b2Shape::e_circle)
    b2CollidePolygonAndCircle(&manifold, static_cast<const b2PolygonShape*>(a.GetShape()), placeA,
                              static_cast<const b2CircleShape*>(b.GetShape()), placeB);
  else
    b2CollidePolygons(&manifold, static_cast<const b2PolygonShape*>(a.GetShape()), placeA,
                      static_cast<const b2PolygonShape*>(b.GetShape()), placeB);
  // Without a contact point there is no direction to tell, and the normal stays zero.
  if (manifold.pointCount == 0) return {};
  b2WorldManifold inWorld;
  inWorld.Initialize(&manifold, placeA, a.GetShape()->m_radius, placeB, b.GetShape()->m_radius);
  // Box2D's normal runs from the first shape to the second, the opposite of what is wanted here.
  return -From(inWorld.normal);
}

}  // namespace

// ---- what there is

struct Physics::Body {
  Id id;
  BodySettings settings;
  b2Body* body;
  Affine shaping;  // scale and mirroring, without place and turn
  // Where to go and how far at most; it holds for one step and is then cleared.
  std::optional<std::pair<Vec2, float>> towards;
  // Mirrors Part::body: whoever changes one side has to change the other.
  std::vector<Part*> parts;
};

struct Physics::Part {
  Id id;
  std::uint64_t order;  // counts the colliders as they came
  Body* body;
  ColliderSettings settings;
  // Box2D owns them and they belong to the b2Body of `body`. There may be none, when the shape is
  // too thin or too small.
  std::vector<b2Fixture*> pieces;

  // Rebuild writes the address of the part into each piece. It stays valid because a std::map does
  // not move its entries when others come or go.
  static Part& Of(const b2Fixture* piece) {
    return *reinterpret_cast<Part*>(const_cast<b2Fixture*>(piece)->GetUserData().pointer);
  }
  static Body& Owner(const b2Fixture* piece) { return *Of(piece).body; }
};

// Box2D asks it before it makes a contact. Triggers are turned away here, because FindPairs looks
// them up itself.
class Physics::Filter : public b2ContactFilter {
 public:
  explicit Filter(const Physics& physics) : physics_(physics) {}
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override {
    return !a->IsSensor() && !b->IsSensor() && physics_.MayTouch(Part::Of(a), Part::Of(b));
  }

 private:
  const Physics& physics_;
};

// The world keeps a bare pointer to the filter. As filter_ is declared before world_, the world is
// destroyed first and never holds a dead one.
Physics::Physics() : filter_(std::make_unique<Filter>(*this)), world_(std::make_unique<b2World>(b2Vec2{0, -9.81f})) {
  world_->SetContactFilter(filter_.get());
}
Physics::~Physics() = default;

Physics::Body* Physics::Find(Id id) const {
  const auto found = bodies_.find(id);
  return found == bodies_.end() ? nullptr : const_cast<Body*>(&found->second);
}

// A body that never got settings counts as moved, the default kind, and is found here.
Physics::Body* Physics::FindMovable(Id id) const {
  Body* body = Find(id);
  return body && body->settings.kind != BodyKind::Fixed ? body : nullptr;
}

// SetBody, Place and SetCollider may come first in any order: whichever meets an unknown number
// makes the body. It starts as kinematic to agree with the default kind Moved.
Physics::Body& Physics::BodyFor(Id id) {
  if (Body* known = Find(id)) return *known;
  b2BodyDef definition;
  definition.type = b2_kinematicBody;
  Body& body = bodies_[id];
  body.id = id;
  body.body = world_->CreateBody(&definition);
  return body;
}

void Physics::SetBody(Id id, const BodySettings& settings) {
  Body& body = BodyFor(id);
  b2Body& inner = *body.body;
  // In the order of BodyKind, whose value is the index.
  constexpr b2BodyType kTypes[] = {b2_staticBody, b2_kinematicBody, b2_dynamicBody};
  const b2BodyType type = kTypes[static_cast<int>(settings.kind)];
  if (inner.GetType() != type) {
    inner.SetLinearVelocity({0, 0});  // what a hand takes out of the air stays in the hand
    inner.SetAngularVelocity(0);
    inner.SetType(type);
  }
  body.settings = settings;
  inner.SetGravityScale(settings.gravityScale);
  inner.SetLinearDamping(settings.drag);
  inner.SetAngularDamping(settings.turnDrag);
  inner.SetFixedRotation(!settings.turns);
  inner.SetAwake(true);
  // Box2D keeps friction and bounce in each piece, so pieces that exist already need the new
  // values; later ones get them in Rebuild.
  for (Part* part : body.parts)
    for (b2Fixture* piece : part->pieces) {
      piece->SetFriction(settings.friction);
      piece->SetRestitution(settings.bounce);
    }
  // Comes last, because changing the type or the fixed rotation makes Box2D work out the mass from
  // the shapes again.
  Weigh(body);
}

void Physics::RemoveBody(Id id) {
  Body* body = Find(id);
  if (!body) return;
  // Goes through a copy, since RemoveCollider takes each part out of the body's own list. The
  // b2Body must outlive this loop, as the pieces are destroyed through it.
  for (const auto parts = body->parts; Part * part : parts) RemoveCollider(part->id);
  world_->DestroyBody(body->body);
  bodies_.erase(id);
}

void Physics::Place(Id id, const Affine& toWorld, float degrees) {
  // A broken transform is passed over, and the body stays where it was.
  if (!IsFinite(toWorld) || !std::isfinite(degrees)) return;
  Body& body = BodyFor(id);
  b2Body& inner = *body.body;

  // Turning back by `degrees` from the left leaves what is not turn. With 90 degrees and a scale
  // of 2, the x axis lands on (0, 2) and is turned back to (2, 0): pure scale.
  const Affine shaping = Affine::Place({}, -degrees, {1, 1}) * Affine{toWorld.a, toWorld.b, toWorld.c, toWorld.d, 0, 0};
  const Affine& old = body.shaping;
  // Rebuilding throws away pieces and their contacts, so rounding alone must not cause it. The
  // comparison is with the shaping last built, so slow growth adds up until it crosses the limit.
  if (std::fabs(shaping.a - old.a) + std::fabs(shaping.b - old.b) + std::fabs(shaping.c - old.c) +
          std::fabs(shaping.d - old.d) >
      1e-4f) {
    body.shaping = shaping;
    for (Part* part : body.parts) Rebuild(*part);
  }

  // A falling body comes back from its object with the last digits changed; that must not keep it awake for ever.
  const float slack = body.settings.kind == BodyKind::Falling ? 1e-4f : 0;
  const Vec2 place{toWorld.tx, toWorld.ty};
  // The shortest turn, between -pi and pi. Box2D's angle can pass a full circle: at 370 degrees
  // there, a wish for 10 degrees gives 0.
  const float turn = std::remainder(degrees * kDegreesToRadians - inner.GetAngle(), 2 * kPi);
  if (Distance(place, From(inner.GetPosition())) <= slack && std::fabs(turn) <= slack) return;
  // Whatever rests against the body is woken before it jumps away, or it could sleep on in the air
  // where its support used to be.
  for (b2ContactEdge* edge = inner.GetContactList(); edge; edge = edge->next) edge->other->SetAwake(true);
  // Adding the turn to the old angle keeps the full circles already counted: from 370 degrees a
  // wish for 20 leads to 380.
  inner.SetTransform(To(place), inner.GetAngle() + turn);
  inner.SetAwake(true);
}

void Physics::SetCollider(Id id, Id bodyId, const ColliderSettings& settings) {
  Body& body = BodyFor(bodyId);
  auto [found, isNew] = parts_.try_emplace(id);
  Part& part = found->second;
  if (isNew) {
    part.id = id;
    // A collider that is removed and added again gets a new number, so it counts as a newcomer;
    // one that is only changed keeps its number and thereby its touches.
    part.order = ++partsMade_;
    part.body = nullptr;
  }
  if (part.body != &body) {
    if (part.body) {
      // Pieces cannot change bodies. They have to go while part.body still names the old one, and
      // the list must be empty before Rebuild destroys its pieces through the new one.
      for (b2Fixture* piece : part.pieces) part.body->body->DestroyFixture(piece);
      part.pieces.clear();
      std::erase(part.body->parts, &part);
    }
    part.body = &body;
    body.parts.push_back(&part);
  }
  part.settings = settings;
  Rebuild(part);
}

void Physics::RemoveCollider(Id id) {
  const auto found = parts_.find(id);
  if (found == parts_.end()) return;
  Part& part = found->second;
  for (b2Fixture* piece : part.pieces) part.body->body->DestroyFixture(piece);
  std::erase(part.body->parts, &part);
  // Box2D has just set the mass by the remaining shapes, so the wanted one must be put back.
  Weigh(*part.body);
  parts_.erase(found);
}

void Physics::Rebuild(Part& part) {
  Body& body = *part.body;
  for (b2Fixture* piece : part.pieces) body.body->DestroyFixture(piece);
  part.pieces.clear();

  b2FixtureDef definition;
  // Its size doesn't matter, only that all pieces share it: Weigh scales the sum to the wanted
  // mass.
  definition.density = 1;
  definition.friction = body.settings.friction;
  definition.restitution = body.settings.bounce;
  definition.isSensor = part.settings.trigger;
  definition.userData.pointer = reinterpret_cast<std::uintptr_t>(&part);
  // Box2D copies the shape, so a local one will do.
  const auto add = [&](const b2Shape& shape) {
    definition.shape = &shape;
    part.pieces.push_back(body.body->CreateFixture(&definition));
  };

  const ColliderShape& shape = part.settings.shape;
  if (shape.points.empty()) {
    b2CircleShape circle;
    circle.m_p = To(body.shaping.Apply(shape.centre));
    // A circle stays a circle even where the two axes are scaled differently; the larger scale
    // counts.
    circle.m_radius = shape.radius * body.shaping.LargerScale();
    if (circle.m_radius > kThinnest / 2) add(circle);
  } else {
    for (const auto& corners : ConvexPieces(Outline(shape, body.shaping))) {
      // If every piece is dropped the collider still exists and can be changed later, but it
      // touches nothing.
      if (!IsSound(corners)) continue;
      // Large enough: ConvexPieces gives triangles or an outline within Box2D's limit.
      std::array<b2Vec2, b2_maxPolygonVertices> points;
      std::transform(corners.begin(), corners.end(), points.begin(), To);
      b2PolygonShape polygon;
      polygon.Set(points.data(), static_cast<int>(corners.size()));
      add(polygon);
    }
  }
  Weigh(body);
}

void Physics::Weigh(Body& body) {
  if (body.settings.kind != BodyKind::Falling) return;
  b2MassData mass;
  body.body->ResetMassData();
  body.body->GetMassData(&mass);
  // Zero or negative masses become a tiny positive one.
  const float wanted = std::max(body.settings.mass, 1e-4f);
  // The resistance to turning grows with the mass. A box of 2 by 1 weighs 2 at density 1; if 6 is
  // wanted, both are tripled, and the centre of mass stays where the shapes put it.
  mass.I *= mass.mass > 0 ? wanted / mass.mass : 0;  // without colliders there is no mass at first
  mass.mass = wanted;
  body.body->SetMassData(&mass);
}

// ---- pushing

Vec2 Physics::Velocity(Id id) const {
  const Body* body = Find(id);
  return body ? From(body->body->GetLinearVelocity()) : Vec2{};
}
void Physics::SetVelocity(Id id, Vec2 velocity) {
  if (Body* body = FindMovable(id)) body->body->SetLinearVelocity(To(velocity));
}
void Physics::SetTurnVelocity(Id id, float degreesPerSecond) {
  if (Body* body = FindMovable(id)) body->body->SetAngularVelocity(degreesPerSecond * kDegreesToRadians);
}
// Box2D lets impulses act on falling bodies only. An impulse of 6 on a mass of 2 adds 3 units a
// second.
void Physics::Push(Id id, Vec2 impulse) {
  if (Body* body = FindMovable(id)) body->body->ApplyLinearImpulseToCenter(To(impulse), true);
}
// A second call before the next step replaces the first.
void Physics::MoveTowards(Id id, Vec2 place, float longest) {
  if (Body* body = FindMovable(id)) body->towards = {place, longest};
}

// ---- time

PhysicsNews Physics::Step() {
  struct Before {
    b2Vec2 place;
    float angle;
    b2Vec2 velocity;
  };
  std::vector<Before> before;
  for (auto& [id, body] : bodies_) {
    b2Body& inner = *body.body;
    // One entry for each body, in the order of the map and before the `continue`, because the loop
    // after the step walks both side by side.
    before.push_back({inner.GetPosition(), inner.GetAngle(), inner.GetLinearVelocity()});
    if (!body.towards) continue;
    Vec2 way = body.towards->first - From(inner.GetPosition());
    // Box2D cuts off movements longer than b2_maxTranslation in one step, so the way stays just
    // below. From 0 to 5 with a longest of 1, the way becomes 1 and the speed 60 units a second.
    const float length = way.Length(), most = std::min(body.towards->second, b2_maxTranslation * 0.999f);
    if (length > most) way = way * (std::max(most, 0.0f) / length);
    inner.SetLinearVelocity(To(way / kStepSeconds));
    // Gravity and drag would bend or shorten the way.
    inner.SetGravityScale(0);
    inner.SetLinearDamping(0);
    inner.SetAwake(true);
  }

  world_->Step(kStepSeconds, 8, 3);

  PhysicsNews step;
  auto was = before.begin();
  for (auto& [id, body] : bodies_) {
    b2Body& inner = *body.body;
    if (body.towards) {
      inner.SetLinearVelocity(was->velocity);
      inner.SetGravityScale(body.settings.gravityScale);
      inner.SetLinearDamping(body.settings.drag);
      body.towards.reset();
    }
    // Compared exactly: a body that sleeps or stands still is not reported.
    if (inner.GetPosition() != was->place || inner.GetAngle() != was->angle)
      step.moves.push_back({id, From(inner.GetPosition()), inner.GetAngle() / kDegreesToRadians});
    ++was;
  }

  // Both sides get the same news with opposite normals.
  const auto tell = [&](BodyTouchPhase phase, const Pair& pair) {
    const Vec2 normal = phase == BodyTouchPhase::Begin && !pair.trigger ? pair.normal : Vec2{};
    step.touches.push_back({phase, pair.first, pair.second, pair.trigger, normal});
    step.touches.push_back({phase, pair.second, pair.first, pair.trigger, -normal});
  };
  Pairs now = FindPairs();
  // Ends are told before beginnings. touching_ keeps its own copy of the numbers, so a touch also
  // ends properly when a collider was removed since the last step.
  for (const auto& [key, pair] : touching_)
    if (!now.contains(key)) tell(BodyTouchPhase::End, pair);
  for (const auto& [key, pair] : now)
    if (!touching_.contains(key)) tell(BodyTouchPhase::Begin, pair);
    else if (pair.trigger) tell(BodyTouchPhase::Stay, pair);
  touching_ = std::move(now);
  return step;
}

// Colliders of one body are parts of one thing and never meet each other.
bool Physics::MayTouch(const Part& a, const Part& b) const {
  const bool bothFixed = a.body->settings.kind == BodyKind::Fixed && b.body->settings.kind == BodyKind::Fixed;
  return a.body != b.body && !bothFixed;
}

void Physics::AddPair(Pairs& pairs, const Part& a, const Part& b, Vec2 normal) const {
  // The collider that came earlier is always first, so a pair found from either side has one key:
  // orders 5 and 2 become (2, 5) and the normal is turned about. If several pieces meet, the first
  // one found decides the normal.
  if (a.order > b.order) return AddPair(pairs, b, a, -normal);
  pairs.try_emplace({a.order, b.order}, Pair{a.id, b.id, a.settings.trigger || b.settings.trigger, normal});
}

// Box2D itself knows only of touches with a falling body; all others are looked up here.
Physics::Pairs Physics::FindPairs() const {
  Pairs pairs;
  for (b2Contact* contact = world_->GetContactList(); contact; contact = contact->GetNext()) {
    // Box2D makes a contact as soon as the bounds meet; the shapes may still be apart.
    if (!contact->IsTouching()) continue;
    b2WorldManifold inWorld;
    contact->GetWorldManifold(&inWorld);
    AddPair(pairs, Part::Of(contact->GetFixtureA()), Part::Of(contact->GetFixtureB()), -From(inWorld.normal));
  }
  // These pairs were taken from the contacts above. Testing them again with Overlap could give
  // another answer than the one Box2D acted on.
  const auto isSolvedByBox2D = [](const Part& a, const Part& b) {
    return !a.settings.trigger && !b.settings.trigger &&
           (a.body->settings.kind == BodyKind::Falling || b.body->settings.kind == BodyKind::Falling);
  };
  for (const auto& [id, part] : parts_) {
    // A fixed collider need not search: if a body of another kind touches it, the pair is found
    // from that side.
    if (part.body->settings.kind == BodyKind::Fixed) continue;
    for (const b2Fixture* piece : part.pieces) {
      // Circles and polygons have a single bounding box, number 0. It may be larger than the
      // shape, so Overlap has the last word.
      const b2AABB& bounds = piece->GetAABB(0);
      Visit({From(bounds.lowerBound), From(bounds.upperBound)}, [&](const b2Fixture& near) {
        const Part& other = Part::Of(&near);
        if (!MayTouch(part, other) || isSolvedByBox2D(part, other) || !Overlap(*piece, near)) return;
        const bool solid = !part.settings.trigger && !other.settings.trigger;
        AddPair(pairs, part, other, solid ? NormalBetween(*piece, near) : Vec2{});
      });
    }
  }
  return pairs;
}

template <class F>
void Physics::Visit(const Box& box, F visit) const {
  struct Query : b2QueryCallback {
    explicit Query(F& visit) : visit(visit) {}
    bool ReportFixture(b2Fixture* piece) override {
      visit(*piece);
      // Goes on to the next piece; false would end the search.
      return true;
    }
    F& visit;
  } query(visit);
  world_->QueryAABB(&query, {To(box.min), To(box.max)});
}

}  // namespace engine
