/*
 * Finds which colliders lie under a point. They enter g_colliders when they are enabled and stay
 * there when switched off, because Contains asks at each query whether they are working.
 * TopmostColliderAt and PhysicsRaycaster both build on CollidersAt and rank what it finds by its
 * place in the drawing order.
 */
#include "engine/colliders.h"

#include <algorithm>

#include "engine/camera.h"
#include "engine/sprite.h"

namespace engine {
namespace {

const Registered<BoxCollider> kBox("BoxCollider");
const Registered<CircleCollider> kCircle("CircleCollider");
const Registered<PolygonCollider> kPolygon("PolygonCollider");
const Registered<PhysicsRaycaster> kRaycaster("PhysicsRaycaster");

PerRun<std::vector<Ref<Collider>>> g_colliders;

// Without a picture of its own it lies in the usual layer, as deep as its object.
DrawPlace PlaceOf(const Collider& collider) {
  if (const auto drawn = collider.Object().Get<Drawn>()) return PlaceOf(*drawn);
  DrawPlace place;
  // A smaller z is nearer to the eye, so the sign turns: z = -2 gives a nearness of 2.
  place.outer.nearness = -collider.Object().Position().z;
  return place;
}

}  // namespace

void Collider::OnEnabled() {
  // References to destroyed colliders are swept out only here, so queries must still test each
  // one.
  std::erase_if(*g_colliders, [](const auto& one) { return !one; });
  if (std::ranges::find(*g_colliders, Ref<Collider>(this)) == g_colliders->end()) g_colliders->push_back(this);
}

void BoxCollider::Fields(FieldList& f) {
  Collider::Fields(f);
  f("size", size_);
}
void CircleCollider::Fields(FieldList& f) {
  Collider::Fields(f);
  f("radius", radius);
}
void PolygonCollider::Fields(FieldList& f) {
  Collider::Fields(f);
  f("points", points);
}

Vec2 BoxCollider::Size() const {
  // A size of zero counts as not given.
  if (size_ != Vec2{}) return size_;
  const auto sprite = Object().Get<Sprite>();
  return sprite ? sprite->Size() : Vec2{1, 1};
}

std::vector<Ref<Collider>> CollidersAt(Vec2 point, std::uint32_t layers) {
  std::vector<Ref<Collider>> found;
  for (const auto& one : *g_colliders)
    if (one && (layers >> one->Object().physicsLayer & 1) && one->Contains(point)) found.push_back(one);
  return found;
}

Ref<Collider> TopmostColliderAt(Vec2 point, std::uint32_t layers) {
  const auto all = CollidersAt(point, layers);
  // Of equal places the first in the list wins.
  const auto top = std::ranges::max_element(all, {}, [](const auto& one) { return PlaceOf(*one); });
  return top == all.end() ? nullptr : *top;
}

void PhysicsRaycaster::Find(Vec2 screenPoint, std::vector<Hit>& hits) {
  const auto camera = Camera::Main();
  if (!camera) return;
  for (const auto& collider : CollidersAt(camera->ToWorld(screenPoint))) {
    if (collider->Object().Position().z < Camera::kDepth) continue;  // behind the eye
    Hit hit;
    hit.object = collider->Object();
    hit.place = PlaceOf(*collider);
    hits.push_back(hit);
  }
}

}  // namespace engine
