/*
 * Connects colliders and bodies in the scene with the physics. They register with the
 * ColliderWorld when they are enabled; in the physics phase it compares the scene with what the
 * physics was last told, passes on the differences, steps, writes the moved bodies back and then
 * tells components about touches. Questions about a point take another path: they test the
 * colliders' current shapes directly and need no step.
 */
#include "engine/physics/colliders.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <tuple>

#include "engine/pictures/picture_outline.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/scene/guard.h"
#include "engine/screen/figure_actor.h"

namespace engine {
namespace {

const Registered<BoxCollider> kBoxCollider("BoxCollider");
const Registered<CircleCollider> kCircleCollider("CircleCollider");
const Registered<PolygonCollider> kPolygonCollider("PolygonCollider");
const Registered<Body> kBody("Body");
const Registered<PhysicsRaycaster> kPhysicsRaycaster("PhysicsRaycaster");

bool IsSame(const ColliderShape& a, const ColliderShape& b) {
  return a.radius == b.radius && a.centre == b.centre && a.points == b.points;
}
// Decides whether a body is sent to the physics again. A setting that is missing from this list
// could change without the physics hearing of it.
bool IsSame(const BodySettings& a, const BodySettings& b) {
  const auto all = [](const BodySettings& s) {
    return std::tie(s.kind, s.gravityScale, s.mass, s.drag, s.turnDrag, s.friction, s.bounce, s.turns);
  };
  return all(a) == all(b);
}

// Works on its own copy. A circle stays a circle and takes the larger scale, as in Outline() and
// Contains().
ColliderShape Placed(ColliderShape shape, const Affine& place) {
  shape.centre = place.Apply(shape.centre);
  shape.radius *= place.LargerScale();
  for (Vec2& point : shape.points) point = place.Apply(point);
  return shape;
}

// Where it is drawn: as its object, or else as the front of what lies below it, or as the nearest above.
DrawPlace PlaceOf(const Collider& collider) {
  const SceneObject& object = collider.Object();
  if (const auto own = object.Get<Drawn>()) return PlaceOf(*own);
  if (const auto below = object.GetBelow<Drawn>(); !below.empty())
    return std::ranges::max(below | std::views::transform([](const auto& drawn) { return PlaceOf(*drawn); }));
  if (const auto above = object.GetAbove<Drawn>()) return PlaceOf(*above);
  DrawPlace place;
  place.outer.nearness = -object.Position().z;
  return place;
}

void SortAsDrawn(std::vector<Ref<Collider>>& colliders) {
  if (colliders.size() < 2) return;
  // The places are worked out once per collider, not at each comparison, since PlaceOf() may
  // search the objects above and below. The greatest place comes first, which is the topmost.
  std::vector<std::pair<DrawPlace, Ref<Collider>>> sorted;
  for (const auto& one : colliders) sorted.emplace_back(PlaceOf(*one), one);
  std::ranges::sort(sorted, std::greater(), [](const auto& one) -> const DrawPlace& { return one.first; });
  std::ranges::transform(sorted, colliders.begin(), [](const auto& one) { return one.second; });
}

}  // namespace

// Keeps the physics at what the scene says, and the scene at what the physics does.
class ColliderWorld {
 public:
  static ColliderWorld& Now() { return World::Now().Service<ColliderWorld>(); }
  ColliderWorld() {
    World::Now().At(Phase::Physics, [this](float) { Step(); });
  }

  void Add(Collider& collider) {
    // An id_ of 0 means not yet registered. The first number given is 1, and a collider that is
    // enabled again keeps its number and its entry.
    if (collider.id_ == 0) colliders_[collider.id_ = ++lastId_].collider = collider;
  }
  void Add(Body& body) {
    if (std::ranges::find(bodies_, Ref<Body>(body)) == bodies_.end()) bodies_.push_back(body);
  }

  std::vector<Ref<Collider>> At(Vec2 point, std::uint32_t layers) const {
    std::vector<Ref<Collider>> found;
    for (const auto& [id, known] : colliders_) {
      const Collider* one = known.collider.Get();
      // The entry may belong to a collider that has ended, because nothing is tidied up before
      // this question; hence the check. The layers are bits: 0b100 lets through physicsLayer 2, as
      // 0b100 >> 2 & 1 is 1.
      if (one && one->IsWorking() && layers >> one->Object().physicsLayer & 1 && one->Contains(point))
        found.push_back(known.collider);
    }
    return found;
  }
  Ref<Collider> Find(Physics::Id id) const {
    const auto known = colliders_.find(id);
    return known == colliders_.end() ? nullptr : known->second.collider;
  }

  // With all that is there now, where it is now.
  Physics& UpToDate() {
    // Has to come first: the loops below use bodies and colliders without asking whether they
    // still exist.
    ForgetWhatIsGone();
    for (auto& [id, mover] : movers_) mover.isUsed = false;
    for (const auto& body : bodies_)
      if (body->IsWorking()) Update(body->Object(), *body);
    for (auto& [id, known] : colliders_)
      if (known.collider->IsWorking()) Update(id, known);
    // Removes the movers that neither a body nor a collider has claimed in this pass. It comes
    // last, when the colliders have already been handed to their present mover.
    std::erase_if(movers_, [&](const auto& one) {
      if (!one.second.isUsed) physics_.RemoveBody(one.first);
      return !one.second.isUsed;
    });
    return physics_;
  }

 private:
  struct KnownCollider {
    Ref<Collider> collider;
    bool isThere = false;  // in the physics
    // The place of the object that carries this collider in the physics: its own or that of one
    // above it.
    Physics::Id mover = 0;
    ColliderSettings settings;
  };
  // An object as a body of the physics, whose number is the object's place among all things.
  struct Mover {
    Ref<SceneObject> object;
    BodySettings settings;
    // What ChangedSince() was last told, so that an object that rests is not placed again.
    std::uint32_t seen = 0;
    bool isUsed = false;
  };

  void ForgetWhatIsGone() {
    for (auto& [id, known] : colliders_)
      if (known.isThere && !(known.collider && known.collider->IsWorking())) {
        // Needs the entry's number, so it happens before the entries of ended colliders are
        // erased. One that is merely switched off keeps its entry and is sent again once it works.
        physics_.RemoveCollider(id);
        known.isThere = false;
      }
    std::erase_if(colliders_, [](const auto& one) { return !one.second.collider; });
    std::erase_if(bodies_, [](const auto& body) { return !body; });
  }

  void Update(SceneObject& object, const BodySettings& settings) {
    // Finds the mover by the object's place, or makes an empty one. An empty one differs from the
    // object too, so it also passes through the branch below.
    auto [found, isNew] = movers_.try_emplace(object.Place());
    Mover& mover = found->second;
    if (mover.object != Ref(object)) {  // the place has a new tenant
      physics_.RemoveBody(found->first);
      mover = {};
      mover.object = object;
      isNew = true;
    }
    if (isNew || !IsSame(mover.settings, settings)) physics_.SetBody(found->first, mover.settings = settings);
    // ChangedSince() is asked first, so that `seen` is brought up to date for a new mover as well;
    // the other way round, the short cut of || would skip it.
    if (object.ChangedSince(mover.seen) || isNew) physics_.Place(found->first, object.ToWorld(), object.Angle());
    mover.isUsed = true;
  }

  void Update(Physics::Id id, KnownCollider& known) {
    const Collider& collider = *known.collider;
    SceneObject& object = collider.Object();
    ColliderSettings now{collider.Shape(), collider.trigger};
    SceneObject* carrier = CarrierOf(object);
    // Without a body above it, the object carries its colliders itself, with the default settings.
    // This also marks its mover as used.
    if (!carrier) Update(*(carrier = &object), {});
    // The physics wants the shape in the carrier's units. With an unscaled carrier at (10, 0) and
    // the collider's object at (12, 0), a centre of (0, 0) becomes (2, 0).
    if (carrier != &object) now.shape = Placed(now.shape, carrier->ToWorld().Inverse() * object.ToWorld());
    // Compares the carrier as well: an object that is hung below another body needs its collider
    // sent again even if the shape is equal.
    const bool isSame = known.isThere && known.mover == carrier->Place() && IsSame(known.settings.shape, now.shape) &&
                        known.settings.trigger == now.trigger;
    if (isSame) return;
    known.isThere = true;
    physics_.SetCollider(id, known.mover = carrier->Place(), known.settings = std::move(now));
  }

  // The object whose body carries this one's colliders; none without a body.
  SceneObject* CarrierOf(SceneObject& object) const {
    if (bodies_.empty()) return nullptr;
    // Begins with the object itself and goes upwards, so the nearest working body wins; one that
    // is switched off is passed over.
    for (Ref<SceneObject> one = object; one; one = one->Parent())
      if (const auto body = one->Get<Body>(); body && body->IsWorking()) return one.Get();
    return nullptr;
  }

  // Most scenes only have colliders for fingers.
  bool HasAnythingToTell() const {
    // Reads the colliders without a check, so ForgetWhatIsGone() must have run before.
    return !bodies_.empty() || std::ranges::any_of(colliders_, [](const auto& one) {
      return one.second.collider->trigger && one.second.collider->IsWorking();
    });
  }

  void Step() {
    ForgetWhatIsGone();
    // Returns only when there was nothing to tell last time and there is nothing now. When the
    // last trigger goes, the old value is true and the new one false, so one more step runs; the
    // time after that both are false. The exchange stands first so that the new value is stored in
    // either case.
    if (const bool tells = HasAnythingToTell(); !std::exchange(toldBefore_, tells) && !tells) return;
    const PhysicsNews news = UpToDate().Step();
    // All moves are written before the first touch is told, so listeners find each body at its new
    // place and can't disturb this loop.
    for (const BodyMove& move : news.moves) {
      Mover& mover = movers_.at(move.body);
      mover.object->SetPosition(move.place);
      mover.object->SetAngle(move.degrees);
      // The result is not needed; the call notes the change just made as seen. Otherwise the next
      // pass would take it for a change by the scene and place the body again.
      mover.object->ChangedSince(mover.seen);
    }
    for (const BodyTouch& touch : news.touches) Tell(touch);
  }

  void Tell(const BodyTouch& touch) const {
    // Empty for a collider that has ended; then nothing is told. One that is only switched off is
    // still found.
    const Ref<Collider> own = Find(touch.collider), other = Find(touch.other);
    if (!own || !other) return;
    // A touch that is no trigger's is only told when at least one side belongs to a working body.
    if (!touch.trigger && !CarrierOf(own->Object()) && !CarrierOf(other->Object())) return;
    // A list of its own, which stays whole when a listener adds or ends components. The components
    // of the body's object are added, so a body hears of touches on colliders below it.
    std::vector<Ref<Component>> listeners = own->Object().Components();
    if (SceneObject* carrier = CarrierOf(own->Object()); carrier && carrier != &own->Object())
      std::ranges::move(carrier->Components(), std::back_inserter(listeners));
    for (const auto& listener : listeners) {  // each may end the others, or the colliders
      if (!own || !other) return;
      if (listener && listener->IsWorking()) Tell(*listener, touch, *own, *other);
    }
  }

  static void Tell(Component& listener, const BodyTouch& touch, Collider& own, Collider& other) {
    if (!touch.trigger) {
      // A collision is told once, when it begins; triggers also tell of staying and leaving.
      if (touch.phase != BodyTouchPhase::Begin) return;
      Contact contact{own, other, touch.normal};
      return Guarded(listener, Hook::Collision, [&] { listener.OnCollision(contact); });
    }
    switch (touch.phase) {
      case BodyTouchPhase::Begin: return Guarded(listener, Hook::TriggerEnter, [&] { listener.OnTriggerEnter(other); });
      case BodyTouchPhase::Stay: return Guarded(listener, Hook::TriggerStay, [&] { listener.OnTriggerStay(other); });
      case BodyTouchPhase::End: return Guarded(listener, Hook::TriggerExit, [&] { listener.OnTriggerExit(other); });
    }
  }

  Physics physics_;
  std::map<Physics::Id, KnownCollider> colliders_;  // in the order in which they came
  std::vector<Ref<Body>> bodies_;
  std::map<Physics::Id, Mover> movers_;
  std::uint64_t lastId_ = 0;
  bool toldBefore_ = false;  // the step after the last trigger has gone tells who left it
};

// ---- colliders

void Collider::OnEnabled() { ColliderWorld::Now().Add(*this); }

Box Collider::ShownArea() const {
  if (const auto sprite = Object().Get<Sprite>(); sprite && sprite->Size() != Vec2{})
    return Box::Around({}, sprite->Size());
  if (const auto rectangle = Object().Get<Rectangle>()) return rectangle->Local();
  // Keeps the first area that is not empty, so the collider does not change with the figure's
  // later poses. As long as nothing is drawn, it falls back to 1 x 1 and asks again next time.
  if (const auto actor = Object().Get<Actor>(); actor && !figureArea_)
    if (const Box area = actor->DrawnArea(); area.Size() != Vec2{}) figureArea_ = area;
  return figureArea_.value_or(Box::Around({}, {1, 1}));
}

void BoxCollider::Fields(FieldList& f) {
  Collider::Fields(f);
  f("size", size_);
}
ColliderShape BoxCollider::Shape() const {
  // A size of zero means as large as what is shown, and then the shown area's centre counts as
  // well.
  if (size_ != Vec2{}) return BoxShape(size_, offset);
  const Box area = ShownArea();
  return BoxShape(area.Size(), area.Centre() + offset);
}

void CircleCollider::Fields(FieldList& f) {
  Collider::Fields(f);
  f("radius", radius);
}
ColliderShape CircleCollider::Shape() const {
  if (radius > 0) return CircleShape(radius, offset);
  const Box area = ShownArea();
  // Half the longer side: an area of 3 x 2 gives a radius of 1.5.
  return CircleShape(std::max(area.Size().x, area.Size().y) / 2, area.Centre() + offset);
}

void PolygonCollider::Fields(FieldList& f) {
  Collider::Fields(f);
  f("points", points);
}
ColliderShape PolygonCollider::Shape() const {
  if (!points.empty()) return PolygonShape(points, offset);
  const auto sprite = Object().Get<Sprite>();
  // The outline is only worked out again when the sprite has another picture. Without a sprite or
  // picture it becomes empty, and the box below takes its place.
  if (const PictureRef picture = sprite ? sprite->picture : nullptr; outlineOf_ != picture) {
    outlineOf_ = picture;
    outline_ = picture ? OutlineOf(*picture) : std::vector<Vec2>();
  }
  if (outline_.empty()) return BoxShape(ShownArea().Size(), ShownArea().Centre() + offset);
  // An outline that is not empty implies a sprite with a picture, so neither is checked here.
  const Vec2 size = sprite->Size(), own = outlineOf_->Size();
  // From the picture's size to the shown one: a picture 200 wide, shown 2 wide, gives 0.01, or
  // -0.01 when flipped. A single flip reverses the direction in which the corners run.
  const Vec2 times{(sprite->flipX ? -1.0f : 1.0f) * size.x / own.x, (sprite->flipY ? -1.0f : 1.0f) * size.y / own.y};
  std::vector<Vec2> shown = outline_;
  for (Vec2& point : shown) point = point * times;
  return PolygonShape(std::move(shown), offset);
}

// ---- bodies

void Body::Fields(FieldList& f) {
  f("kind", kind)("gravityScale", gravityScale)("mass", mass)("drag", drag)("turnDrag", turnDrag);
  f("friction", friction)("bounce", bounce)("turns", turns);
}
void Body::OnEnabled() { ColliderWorld::Now().Add(*this); }

// This and the calls below go through UpToDate(), so that a body enabled or moved since the last
// step is already known to the physics in that state.
Vec2 Body::Velocity() const { return ColliderWorld::Now().UpToDate().Velocity(Object().Place()); }
void Body::SetVelocity(Vec2 velocity) { ColliderWorld::Now().UpToDate().SetVelocity(Object().Place(), velocity); }
void Body::SetTurnVelocity(float degreesPerSecond) {
  ColliderWorld::Now().UpToDate().SetTurnVelocity(Object().Place(), degreesPerSecond);
}
void Body::Push(Vec2 impulse) { ColliderWorld::Now().UpToDate().Push(Object().Place(), impulse); }
void Body::MoveTowards(Vec2 place, float longest) {
  ColliderWorld::Now().UpToDate().MoveTowards(Object().Place(), place, longest);
}

// ---- questions

std::vector<Ref<Collider>> CollidersAt(Vec2 point, std::uint32_t layers) {
  auto found = ColliderWorld::Now().At(point, layers);
  SortAsDrawn(found);
  return found;
}

Ref<Collider> TopmostColliderAt(Vec2 point, std::uint32_t layers) {
  const auto all = CollidersAt(point, layers);
  return all.empty() ? nullptr : all.front();
}

static bool IsFadedOut(const SceneObject& object) {
  // Both are needed, the mark and an alpha of 0: something invisible without the mark can still be
  // hit. A sprite that does not qualify leaves the decision to the actor.
  if (const auto sprite = object.Get<Sprite>(); sprite && sprite->fadedOut && sprite->colour.a <= 0) return true;
  const auto actor = object.Get<Actor>();
  return actor && actor->fadedOut && actor->alpha <= 0;
}

void PhysicsRaycaster::Find(Vec2 screenPoint, std::vector<Hit>& hits) {
  const auto camera = Camera::Main();
  if (!camera) return;
  // Takes the colliders unsorted and adds to whatever `hits` already holds; each hit carries its
  // place in the drawing order.
  for (const auto& collider : ColliderWorld::Now().At(camera->ToWorld(screenPoint), kAllLayers)) {
    if (collider->Object().Position().z <= Camera::kDepth) continue;  // behind the eye
    if (IsFadedOut(collider->Object())) continue;
    Hit hit;
    hit.object = collider->Object();
    hit.place = PlaceOf(*collider);
    hits.push_back(hit);
  }
}

}  // namespace engine
