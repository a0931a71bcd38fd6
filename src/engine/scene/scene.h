// Scene objects and components: everything in the app lives in one tree of these.
//
//   class Lamp : public Component {
//    public:
//     void OnPointerDown(Pointer&) override { Object().Get<Sprite>()->SetPicture(lit); }
//     void Fields(FieldList& f) override { f("lit", lit); }
//     PictureRef lit;
//   };
//   static const Registered<Lamp> kLamp("night.game1/Lamp");   // so that scene files can name it
//
// Order of the hooks: created, enabled (at once, inside the call that makes or activates the object), start (before
// the component's first step), then a step each frame while it works, disabled, destroyed.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/ref.h"
#include "engine/scene/fields.h"

namespace engine {

class Component;
class Collider;
struct Pointer;
struct Contact;
class Routine;
template <class T>
class Task;
class World;

// What a component reacts to. Which hooks a class overrides, the compiler finds out: overrides must be public.
enum class Hook : std::uint32_t {
  Created,
  Enabled,
  Start,
  Update,
  LateUpdate,
  Disabled,
  Destroyed,
  Pause,
  Focus,
  Quit,
  SizeChanged,
  PointerDown,
  PointerUp,
  Click,
  DragReady,
  BeginDrag,
  Drag,
  EndDrag,
  Drop,
  PointerMove,
  PointerEnter,
  PointerExit,
  Scroll,
  Select,
  Deselect,
  UpdateSelected,
  Move,
  Submit,
  Cancel,
  TriggerEnter,
  TriggerStay,
  TriggerExit,
  Collision,
};

// How the layer makes a component: by type in code, by name in scene files.
struct ComponentType {
  std::unique_ptr<Component> (*make)() = nullptr;
  std::uint64_t hooks = 0;
};

enum class Keep { World, Local };

class Component : public Tracked {
 public:
  SceneObject& Object() const { return *object_; }

  // Off: no steps, no fingers. Its operations still work.
  bool IsOn() const { return on_; }
  void SetOn(bool on);
  bool IsWorking() const { return working_; }  // on, created, and its object active

  virtual void Fields(FieldList&) {}

  virtual void OnCreated() {}     // once, when the object is active for the first time
  virtual void OnEnabled() {}     // at every activation
  virtual void OnStart() {}       // once, before the first step
  virtual void OnUpdate() {}      // every frame
  virtual void OnLateUpdate() {}  // every frame, after all steps, tweens and tasks
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}  // only if it was created
  virtual void OnPause(bool /*paused*/) {}
  virtual void OnFocus(bool /*focused*/) {}
  virtual void OnQuit() {}
  virtual void OnNewParent(Keep) {}  // its object has moved to another one, now
  virtual void OnSizeChanged() {}    // of its canvas rectangle; told before that frame is drawn

  virtual void OnPointerDown(Pointer&) {}
  virtual void OnPointerUp(Pointer&) {}
  virtual void OnClick(Pointer&) {}
  virtual void OnDragReady(Pointer&) {}  // pressed on something that can be dragged
  virtual void OnBeginDrag(Pointer&) {}
  virtual void OnDrag(Pointer&) {}
  virtual void OnEndDrag(Pointer&) {}
  virtual void OnDrop(Pointer&) {}
  virtual void OnPointerMove(Pointer&) {}
  virtual void OnPointerEnter(Pointer&) {}
  virtual void OnPointerExit(Pointer&) {}
  virtual void OnScroll(Pointer&) {}
  virtual void OnSelect() {}
  virtual void OnDeselect() {}
  virtual void OnUpdateSelected() {}
  virtual void OnMove(Vec2 /*direction*/) {}
  virtual void OnSubmit() {}
  virtual void OnCancel() {}

  virtual void OnTriggerEnter(Collider&) {}
  virtual void OnTriggerStay(Collider&) {}
  virtual void OnTriggerExit(Collider&) {}
  virtual void OnCollision(Contact&) {}

  // Routines are steps over several frames that end when this component's object is switched off. The first step
  // runs at once. See tasks.h.
  Task<void> Run(Routine routine);
  void StopRoutines();

  bool Has(Hook hook) const { return type_.hooks >> static_cast<int>(hook) & 1; }
  std::string Describe() const;  // "items/banana (Draggable)": for log lines

 private:
  friend class SceneObject;
  friend class World;
  friend class Outcome;
  friend class SceneBuilder;
  void Wake();   // created when it never was, enabled
  void Sleep();  // disabled
  SceneObject* object_ = nullptr;
  ComponentType type_;
  bool on_ = true, created_ = false, working_ = false, started_ = false;
  bool awaitsStart_ = false, inUpdates_ = false, inLateUpdates_ = false;
  int tasks_ = 0;  // how many unfinished tasks and routines belong to it
};

template <class T>
ComponentType TypeOf();
void RegisterComponent(const char* name, ComponentType type);
const ComponentType* FindComponentType(std::string_view name);
template <class T>
struct Registered {
  explicit Registered(const char* name) { RegisterComponent(name, TypeOf<T>()); }
};

class SceneObject : public Tracked {
 public:
  std::string name;
  std::string tag = "Untagged";
  int physicsLayer = 0;  // 0 to 31

  // ---- where it is. Angles in degrees, counter-clockwise. Depth (z) only decides what is nearer to the eye.
  Vec3 Position() const;  // in the world
  void SetPosition(Vec3 position);
  void SetPosition(Vec2 position) { SetPosition({position, Position().z}); }
  Vec3 LocalPosition() const { return position_; }
  void SetLocalPosition(Vec3 position);
  void SetLocalPosition(Vec2 position) { SetLocalPosition({position, position_.z}); }
  float Angle() const;  // in the world, from 0 up to 360
  void SetAngle(float degrees);
  float LocalAngle() const { return angle_; }
  void SetLocalAngle(float degrees);
  Vec2 Scale() const { return scale_; }  // within its parent
  void SetScale(Vec2 scale);
  void SetScale(float scale) { SetScale({scale, scale}); }
  Vec2 WorldScale() const;
  // A turn about the upright axis, as of a card: squashes the width, and past 90 degrees shows the back.
  float CardTurn() const { return cardTurn_; }
  void SetCardTurn(float degrees);
  bool ShowsBack() const;
  const Affine& ToWorld() const;
  Vec2 FromWorld(Vec2 point) const { return ToWorld().Inverse().Apply(point); }

  // ---- the tree
  Ref<SceneObject> Parent() const { return parent_; }
  void SetParent(Ref<SceneObject> parent, Keep keep = Keep::World);  // none: a root of the scene
  std::vector<Ref<SceneObject>> Children() const;                    // in order; a copy, safe to walk while it changes
  int ChildCount() const { return static_cast<int>(children_.size()); }
  Ref<SceneObject> Child(int index) const;
  Ref<SceneObject> Child(std::string_view path) const;  // "slots/bottle"; none when there is none
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void ToFirstSibling() { SetSiblingIndex(0); }
  void ToLastSibling() { SetSiblingIndex(1 << 30); }
  bool IsBelow(const SceneObject& other) const;  // true for the object itself as well
  std::string Path() const;

  bool IsActive() const { return activeInTree_; }
  bool IsActiveSelf() const { return active_; }
  void SetActive(bool active);

  // ---- components. A type that is asked for all the time is final: then asking is one comparison.
  template <class T>
  T& Add() {
    return static_cast<T&>(AddMade(TypeOf<T>()));
  }
  template <class T>
  Ref<T> Get() const {  // the first of that type, none when there is none
    for (const auto& component : components_)
      if (auto* found = dynamic_cast<T*>(component.get()); found) return found;
    return nullptr;
  }
  template <class T>
  T& GetOrAdd() {
    if (auto found = Get<T>()) return *found;
    return Add<T>();
  }
  template <class T>
  Ref<T> GetAbove() const {  // on this object or the nearest one above it
    for (const SceneObject* o = this; o; o = o->parent_)
      if (auto found = o->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  std::vector<Ref<T>> GetBelow(bool inactiveToo = false) const {  // in tree order, this object's own first
    std::vector<Ref<T>> all;
    Collect(all, inactiveToo);
    return all;
  }
  std::vector<Ref<Component>> Components() const;

  bool ChangedSince(std::uint32_t& seen) const;  // has the place in the world changed since this was last asked?

 private:
  friend class World;
  friend class Component;
  friend class SceneBuilder;
  SceneObject() = default;
  Component& AddMade(const ComponentType& type);
  void ExpectLiving() const;  // throws
  void TouchPlace();
  bool IsMirrored() const;
  static void RefreshActive(const std::vector<SceneObject*>& roots);
  void CollectTree(std::vector<SceneObject*>& all);
  template <class T>
  void Collect(std::vector<Ref<T>>& all, bool inactiveToo) const {
    if (!inactiveToo && !activeInTree_) return;
    for (const auto& component : components_)
      if (auto* found = dynamic_cast<T*>(component.get())) all.push_back(found);
    for (const auto& child : children_) child->Collect(all, inactiveToo);
  }

  SceneObject* parent_ = nullptr;
  std::vector<std::unique_ptr<SceneObject>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  Vec3 position_;
  float angle_ = 0, cardTurn_ = 0;
  Vec2 scale_{1, 1};
  mutable Affine toWorld_;
  mutable float depth_ = 0;
  mutable bool placeKnown_ = false;
  mutable std::uint32_t placeChanges_ = 0;
  bool active_ = true, activeInTree_ = false, dying_ = false;
};

// ---------------------------------------------------------------------------------------------------------------

template <class T>
ComponentType TypeOf() {
  constexpr auto bit = [](Hook hook, bool overridden) {
    return overridden ? std::uint64_t{1} << static_cast<int>(hook) : 0;
  };
#define ENGINE_HOOK(name) bit(Hook::name, !std::is_same_v<decltype(&T::On##name), decltype(&Component::On##name)>)
  constexpr std::uint64_t hooks =
      ENGINE_HOOK(Created) | ENGINE_HOOK(Enabled) | ENGINE_HOOK(Start) | ENGINE_HOOK(Update) | ENGINE_HOOK(LateUpdate) |
      ENGINE_HOOK(Disabled) | ENGINE_HOOK(Destroyed) | ENGINE_HOOK(Pause) | ENGINE_HOOK(Focus) | ENGINE_HOOK(Quit) |
      ENGINE_HOOK(SizeChanged) | ENGINE_HOOK(PointerDown) | ENGINE_HOOK(PointerUp) | ENGINE_HOOK(Click) |
      ENGINE_HOOK(DragReady) | ENGINE_HOOK(BeginDrag) | ENGINE_HOOK(Drag) | ENGINE_HOOK(EndDrag) | ENGINE_HOOK(Drop) |
      ENGINE_HOOK(PointerMove) | ENGINE_HOOK(PointerEnter) | ENGINE_HOOK(PointerExit) | ENGINE_HOOK(Scroll) |
      ENGINE_HOOK(Select) | ENGINE_HOOK(Deselect) | ENGINE_HOOK(UpdateSelected) | ENGINE_HOOK(Move) |
      ENGINE_HOOK(Submit) | ENGINE_HOOK(Cancel) | ENGINE_HOOK(TriggerEnter) | ENGINE_HOOK(TriggerStay) |
      ENGINE_HOOK(TriggerExit) | ENGINE_HOOK(Collision);
#undef ENGINE_HOOK
  return {[]() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, hooks};
}

}  // namespace engine
