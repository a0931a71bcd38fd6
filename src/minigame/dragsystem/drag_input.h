// The drag system reads the fingers by itself, so that each may hold an item of its own. A scene that uses it has one:
//
//   {"name": "drag", "minigame/DragSystemLifetimeScope": {"dragSettings": {"MultiTouchType": "LastTouchOnly"}}}
//
// Items and their slots are scene objects with a collider: see draggable_item.h. What happens to an item when it is let
// go is up to its handler: see default_drag_handler.h.
#pragma once

#include <vector>

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "minigame/dragsystem/drag_settings.h"

namespace minigame::DragSystem {

class DraggableItem;
class DragSystemLifetimeScope;
using Colliders = std::vector<Ref<Collider>>;

struct DragInfo {  // a finger that holds an item
  int fingerId;
  Ref<minigame::DragSystem::DraggableItem> DraggableItem;
  Vec2 TouchWorldPosition;
};

// What lies under a point, without the object that asks.
class DragRaycaster {
 public:
  explicit DragRaycaster(const DragSystemLifetimeScope& scope) : scope_(scope) {}
  std::uint32_t RaycastLayerMask() const;
  Colliders OverlapPointNonAlloc(Ref<SceneObject> own, Vec2 point) const;
  Colliders OverlapPointNonAlloc(Ref<SceneObject> own) const { return OverlapPointNonAlloc(own, own->Position().XY()); }

 private:
  const DragSystemLifetimeScope& scope_;
};

class DragInput {
 public:
  explicit DragInput(DragSystemLifetimeScope& scope) : scope_(scope) {}

  void Update();                      // every frame
  void SetActiveDrag(bool isActive);  // off: all let go
  void ReleaseAllTouches();
  // Takes the item out of the finger's hand. Without the handler nobody hears of it.
  void ReleaseTouchForObject(Ref<DraggableItem> draggableItem, bool isInvokeReleaseHandler);
  Vec2 ScreenToWorldPoint(Vec2 screenPosition) const;

 private:
  void CheckTouch(const Touch& touch);
  void TouchBeganHandler(const Touch& touch);
  void TouchMovedHandler(const Touch& touch);
  void TouchEndedHandler(const Touch& touch);
  DragInfo* Find(int fingerId);
  static void Release(const DragInfo& info);

  DragSystemLifetimeScope& scope_;
  std::vector<DragInfo> activeTouches_;
  bool isDragEnabled_ = true;
};

// All that belongs together in one scene: settings, camera, fingers.
class DragSystemLifetimeScope : public Component {
 public:
  void Fields(FieldList& f) override { f("dragSettings", dragSettings)("mainCamera", mainCamera); }
  void OnEnabled() override { input.ReleaseAllTouches(); }  // fingers that were lifted meanwhile
  void OnUpdate() override { input.Update(); }

  std::shared_ptr<DragSettings> dragSettings = std::make_shared<DragSettings>();
  Ref<Camera> mainCamera;  // none: the scene's
  DragInput input{*this};
  DragRaycaster raycaster{*this};

  static Ref<DragSystemLifetimeScope> Of(const SceneObject& object);  // the one of its scene
};

namespace DragExtensions {
// The same from code, for all items beside and below the object.
DragSystemLifetimeScope& RegisterDragSystem(SceneObject& on, Ref<Camera> mainCamera,
                                            std::shared_ptr<DragSettings> dragSettings);
}  // namespace DragExtensions

// For buttons and other events of a scene.
class DragActivator : public Component {
 public:
  void Fields(FieldList& f) override {
    f.Does("SetActiveDrag_True", &DragActivator::SetActiveDrag_True);
    f.Does("SetActiveDrag_False", &DragActivator::SetActiveDrag_False);
  }
  void SetActiveDrag_True() { DragSystemLifetimeScope::Of(Object())->input.SetActiveDrag(true); }
  void SetActiveDrag_False() { DragSystemLifetimeScope::Of(Object())->input.SetActiveDrag(false); }
};

}  // namespace minigame::DragSystem
