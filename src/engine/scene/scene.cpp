/*
 * Keeps the tree of objects: where each lies, whether it is active, and which hooks its components
 * get as that changes. Places are worked out when asked for and kept until TouchPlace() drops them
 * for an object and those below it, so a change of place has to end there. Changes of activity,
 * parent or components lead to Wake() or Sleep(), which call hooks through Guarded(); Wake() also
 * hands components to the World for their steps. Hooks may change the tree meanwhile, so
 * RefreshActive() walks copies of references and checks each before use.
 */
#include "engine/scene/scene.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>

#include "engine/scene/guard.h"
#include "engine/scene/world.h"

namespace engine {

// ---- component types

static std::map<std::string, ComponentType, std::less<>>& Types() {
  // Built at first use, because Registered objects in other files call in before main, in no fixed
  // order between files.
  static std::map<std::string, ComponentType, std::less<>> types;
  return types;
}

void RegisterComponent(const char* name, ComponentType type) {
  if (Types().emplace(name, type).second) return;
  std::fprintf(stderr, "two components are called %s\n", name);  // before main: nobody could catch an error
  std::abort();
}

const ComponentType* FindComponentType(std::string_view name) {
  const auto found = Types().find(name);
  return found == Types().end() ? nullptr : &found->second;
}

// ---- life of a component

void Component::Wake() {
  const Ref<Component> self = this;
  if (!created_) {
    // Set before the hook, so that a SetOn() inside OnCreated() does not create twice.
    created_ = true;
    Guarded(*this, Hook::Created, [&] { OnCreated(); });
  }
  if (!self || working_ || !on_ || !object_->activeInTree_) return;  // its own hook may have ended it
  // If OnEnabled() switches the component off, Sleep() must find it working, or OnDisabled() would
  // not run.
  working_ = true;
  Guarded(*this, Hook::Enabled, [&] { OnEnabled(); });
  if (!working_) return;
  if (started_) {
    World::Now().JoinSteps(*this);
  } else if (!awaitsStart_) {
    // Switched off and on while it waits, it still stands in the list once.
    awaitsStart_ = true;
    World::Now().toStart_.push_back(*this);
  }
}

void Component::Sleep() {
  if (!working_) return;
  working_ = false;
  Guarded(*this, Hook::Disabled, [&] { OnDisabled(); });
}

void Component::SetOn(bool on) {
  on_ = on;
  // Before creation only the flag is kept, and Wake() reads it at the first activation. A
  // component that is off then still gets OnCreated(), but not OnEnabled().
  if (!created_) return;
  on ? Wake() : Sleep();
}

Task<void> Component::Run(Routine routine) { return std::move(routine).RunBy(this); }

void Component::StopRoutines() { Outcome::StopAllOf(*this, true); }

std::string Component::Describe() const {
  int status = 0;
  const std::unique_ptr<char, decltype(&std::free)> full(
      abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &status), &std::free);
  const std::string type = full ? full.get() : typeid(*this).name();
  // Cuts the namespaces off: engine::PathShape becomes PathShape. Without a colon, npos + 1 is 0
  // and the whole name stays.
  return (object_ ? object_->Path() : "(no object)") + " (" + type.substr(type.rfind(':') + 1) + ")";
}

// ---- places

static float Turn(float degrees) {
  // fmod keeps the sign: 450 becomes 90, but -90 stays and needs the step below to become 270.
  const float turned = std::fmod(degrees, 360.0f);
  return turned < 0 ? turned + 360 : turned;
}

const Affine& SceneObject::ToWorld() const {
  if (placeKnown_) return toWorld_;
  Vec2 scale = scale_;
  // 60 degrees halve the width; past 90 the cosine is negative and mirrors it.
  if (cardTurn_ != 0) scale.x *= std::cos(cardTurn_ * kDegreesToRadians);
  toWorld_ = Affine::Place(position_.XY(), angle_, scale);
  depth_ = position_.z;
  if (parent_) {
    toWorld_ = parent_->ToWorld() * toWorld_;
    // Right only after the parent's ToWorld() above, which brings its depth_ up to date as well.
    depth_ += parent_->depth_;
  }
  placeKnown_ = true;
  return toWorld_;
}

// Whoever knows its place has parents who know theirs: so the walk can stop at the first who does not.
void SceneObject::TouchPlace() {
  if (!placeKnown_) return;
  placeKnown_ = false;
  ++placeChanges_;
  for (const auto& child : children_) child->TouchPlace();
}

bool SceneObject::ChangedSince(std::uint32_t& seen) const {
  // TouchPlace() counts only changes of a known place, so without this call the next change could
  // be missed. One is added so that a new asker's 0 differs: 0 becomes 1 and says yes, then 1
  // meets 1 and says no, until a change makes it 2.
  ToWorld();
  return std::exchange(seen, placeChanges_ + 1) != placeChanges_ + 1;
}

Vec3 SceneObject::Position() const {
  const Affine& place = ToWorld();
  return {place.tx, place.ty, depth_};
}

void SceneObject::SetPosition(Vec3 position) {
  if (parent_) {
    // Below a parent that is squashed to nothing, as a pop-up that is about to grow, every place is the same.
    const Vec2 place = parent_->ToWorld().HasInverse() ? parent_->FromWorld(position.XY()) : position_.XY();
    position = Vec3(place, position.z - parent_->Position().z);
  }
  SetLocalPosition(position);
}

void SceneObject::SetLocalPosition(Vec3 position) {
  position_ = position;
  TouchPlace();
}

bool SceneObject::IsMirrored() const {
  // A scale that is negative on one axis mirrors, on both it only turns; two mirrored levels
  // cancel out.
  bool mirrored = false;
  for (const SceneObject* o = this; o; o = o->parent_)
    if ((o->scale_.x < 0) != (o->scale_.y < 0)) mirrored = !mirrored;
  return mirrored;
}

float SceneObject::Angle() const {
  if (!parent_) return Turn(angle_);
  // A mirror above reverses the turn: parent at 30, own angle 20, gives 10. SetAngle() goes back
  // the same way: 10 - 30 = -20, negated 20.
  return Turn(parent_->Angle() + (parent_->IsMirrored() ? -angle_ : angle_));
}

void SceneObject::SetAngle(float degrees) {
  if (parent_) {
    degrees -= parent_->Angle();
    if (parent_->IsMirrored()) degrees = -degrees;
  }
  SetLocalAngle(degrees);
}

void SceneObject::SetLocalAngle(float degrees) {
  angle_ = degrees;
  TouchPlace();
}

void SceneObject::SetScale(Vec2 scale) {
  scale_ = scale;
  TouchPlace();
}

Vec2 SceneObject::WorldScale() const { return parent_ ? scale_ * parent_->WorldScale() : scale_; }

void SceneObject::SetCardTurn(float degrees) {
  cardTurn_ = degrees;
  TouchPlace();
}

bool SceneObject::ShowsBack() const {
  bool back = false;
  for (const SceneObject* o = this; o; o = o->parent_)
    if (o->cardTurn_ != 0 && std::cos(o->cardTurn_ * kDegreesToRadians) < 0) back = !back;
  return back;
}

// ---- the tree

void SceneObject::SetParent(Ref<SceneObject> parent, Keep keep) {
  // IsBelow() is true for the object itself, so it cannot become its own parent either.
  if (parent && parent->IsBelow(*this)) throw std::logic_error(Path() + ": cannot become a child of its own child");
  ExpectLiving();
  if (parent) parent->ExpectLiving();
  // Taken while the old parent still holds. Below one that is squashed to nothing the world place
  // tells nothing, and the local values are kept instead.
  const bool knowsPlace = !parent_ || parent_->ToWorld().HasInverse();
  const Vec3 position = Position();
  const float angle = Angle();
  const Vec2 scale = WorldScale();

  World& world = World::Now();
  auto me = world.TakeOut(*this);
  parent_ = parent.Get();
  (parent_ ? parent_->children_ : world.HomeOfNew()).push_back(std::move(me));
  // Position() above made the place known, so this drops it and counts the change, with
  // Keep::Local too.
  TouchPlace();
  if (keep == Keep::World && knowsPlace && (!parent_ || parent_->ToWorld().HasInverse())) {
    const Vec2 above = parent_ ? parent_->WorldScale() : Vec2{1, 1};
    // A world scale of 2 below a parent of 4 becomes 0.5.
    if (above.x != 0) scale_.x = scale.x / above.x;
    if (above.y != 0) scale_.y = scale.y / above.y;
    SetAngle(angle);
    SetPosition(position);
  }
  for (const auto& component : Components()) component->OnNewParent(keep);
  RefreshActive({this});
}

std::vector<Ref<SceneObject>> SceneObject::Children() const {
  std::vector<Ref<SceneObject>> all;
  all.reserve(children_.size());
  for (const auto& child : children_) all.push_back(*child);
  return all;
}

Ref<SceneObject> SceneObject::Child(int index) const {
  return index >= 0 && index < ChildCount() ? Ref<SceneObject>(*children_[static_cast<std::size_t>(index)]) : nullptr;
}

Ref<SceneObject> SceneObject::Child(std::string_view path) const {
  const auto slash = path.find('/');
  for (const auto& child : children_) {
    if (child->name != path.substr(0, slash)) continue;
    if (slash == path.npos) return *child;
    // When a child of that name lacks the rest of the path, the next one of the same name is
    // tried.
    if (auto found = child->Child(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

int SceneObject::SiblingIndex() const {
  const auto& siblings = World::Now().SiblingsOf(*this);
  const auto me = std::find_if(siblings.begin(), siblings.end(), [&](const auto& o) { return o.get() == this; });
  return static_cast<int>(me - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  auto& siblings = World::Now().SiblingsOf(*this);
  const auto from = siblings.begin() + SiblingIndex();
  const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  ++World::Now().treeChanges_;
  // Those in between shift by one and keep their order: in a, b, c, d, moving a to 2 gives b, c,
  // a, d.
  if (from < to) std::rotate(from, from + 1, to + 1);
  if (to < from) std::rotate(to, from, from + 1);
}

bool SceneObject::IsBelow(const SceneObject& other) const {
  for (const SceneObject* o = this; o; o = o->parent_)
    if (o == &other) return true;
  return false;
}

std::string SceneObject::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

void SceneObject::CollectTree(std::vector<SceneObject*>& all) {
  all.push_back(this);
  for (const auto& child : children_) child->CollectTree(all);
}

// ---- activity

void SceneObject::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  RefreshActive({this});
}

// First all flags below change, then the hooks run, parents first: a hook sees the tree as it will be.
void SceneObject::RefreshActive(const std::vector<SceneObject*>& roots) {
  ++World::Now().treeChanges_;
  std::vector<SceneObject*> below;
  for (SceneObject* root : roots) root->CollectTree(below);
  std::vector<Ref<SceneObject>> changed;
  for (SceneObject* o : below) {
    // CollectTree() lists parents before their children, so the parent's flag is already the new
    // one.
    const bool active = o->active_ && (!o->parent_ || o->parent_->activeInTree_);
    if (active == o->activeInTree_) continue;
    o->activeInTree_ = active;
    changed.push_back(*o);
  }
  for (const auto& o : changed) {
    if (!o) continue;
    for (const auto& component : o->Components()) {
      if (!component || !o) continue;
      // Read anew for each component, as a hook may have switched the object back.
      if (o->activeInTree_) {
        component->Wake();
      } else {
        component->Sleep();
        // Done here and not in Sleep(): SetOn(false) alone does not stop routines.
        if (component) component->StopRoutines();
      }
    }
  }
}

// ---- components

std::vector<Ref<Component>> SceneObject::Components() const {
  std::vector<Ref<Component>> all;
  all.reserve(components_.size());
  for (const auto& component : components_) all.push_back(*component);
  return all;
}

void SceneObject::ExpectLiving() const {
  if (dying_) throw std::logic_error(Path() + ": is being destroyed, and takes nothing new");
}

Component& SceneObject::AddMade(const ComponentType& type) {
  ExpectLiving();
  ++World::Now().treeChanges_;
  components_.push_back(type.make());
  Component& component = *components_.back();
  // Object and type must be set before Wake(): it reads the object's activity, and Guarded() skips
  // hooks that type_ does not name. On an inactive object OnCreated() waits for the first
  // activation.
  component.object_ = this;
  component.type_ = type;
  if (activeInTree_) component.Wake();
  return component;
}

}  // namespace engine
