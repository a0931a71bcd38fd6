// What a drag-to-place game derives from. It stands above all draggable elements of the scene, takes one at a time, and
// tells the game by operations, most of which do nothing by themselves:
//
//   class Kitchen : public DragAndDropBase {
//     void CustomActionWhenPointerDown() override { hint->StopHint(); }
//     void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> item, Ref<SceneObject> slot) override { ... }
//     ...
//
// Right, when let go:      correct sound, registered, put in place, pointer up; later actionWhenPlaced.
// Right, while dragged:    the same up to put in place, then drag; no pointer up follows.
// Wrong:                   wrong sound, wrong, pointer up; after the shake released sound, later return completed.
// Anywhere else:           released sound, pointer up; later return completed.
//
// The scene needs a PhysicsRaycaster on its camera, and a RecentTouchOnlyInputModule, with which one finger at a time
// plays. Elements and drop areas have the same depth.
#pragma once

#include <vector>

#include "minigame/draggable_element.h"
#include "minigame/input/recent_touch_only_input.h"

namespace minigame::CommonDragAndDropSystem {

class DragAndDropBase : public Component {
 public:
  using Slots = std::vector<Ref<SceneObject>>;

  virtual void CustomActionWhenPointerDown() {}
  virtual void CustomActionWhenDrag() {}
  virtual void CustomActionWhenPointerUp() {}
  virtual void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> /*itemToReturn*/) {}
  virtual void CustomActionWhenWrong(bool /*largeDistanceButSame*/) {}  // always false
  virtual void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) = 0;
  virtual void StartDragDrop() {}  // once, at the start

  void Fields(FieldList& f) override { f("settings", settings)("slots", slots); }
  void OnStart() override;
  void OnUpdate() override;
  void OnPointerDown(Pointer& finger) final { OnPointerDownEvent(finger); }
  void OnDrag(Pointer& finger) final { OnDragEvent(finger); }
  void OnPointerUp(Pointer& finger) final { OnPointerUpEvent(finger); }

  std::shared_ptr<CommonDragAndDropSettings> settings;
  Slots slots;  // all of the scene
  bool isTouchBlocked = false;
  void BlockTouch(bool status) { isTouchBlocked = status; }  // nothing new is taken; what is dragged stays in the hand

  Ref<SceneObject> touchedObject;                       // dragged now; none as soon as it is put in place
  Ref<CommonDraggableElement> touchedDraggableElement;  // the same, but kept in an operation that tells of it
  Ref<CommonDraggableElement> lastTouched;
  Ref<Collider> LastCollidedSlotOnPutAction() const {
    return lastCollidedSlotOnPutAction_;
  }  // the area of the last drop

  // Fingers that come down on these areas don't take the element out of the first one.
  void UpdateSlotList(Slots slots);
  void RemoveSlot(Ref<SceneObject> slot);

  void CheckForInstallationWhenDragging(Ref<CommonDraggableElement> item);
  void CheckForInstallationWhenMouseRelease(Ref<CommonDraggableElement> item, const Slots& allSlots);
  void RotateToFinalValue(Ref<CommonDraggableElement> item, float rotation);

 protected:
  // What a finger does. A game can do the same by itself.
  void OnPointerDownEvent(Pointer& finger);
  void OnDragEvent(Pointer& finger);
  void OnPointerUpEvent(Pointer& finger);

  static Ref<SceneObject> FindClosestSlot(const Slots& slots, Ref<SceneObject> object);  // none when there are none
  void OnObjectPutInPlace(Ref<CommonDraggableElement> item, Ref<SceneObject> slot);

  // See the operations of the element.
  using Item = Ref<CommonDraggableElement>;
  static void SetAsInstalled(Item item) { item->SetAsInstalled(); }
  static void DecreaseLastTouchedObjectLayer(Item item) { item->DecreaseLastTouchedObjectLayer(); }
  static void SetObjectLayerWhenDragging(Item item) { item->SetObjectLayerWhenDragging(); }
  static void SetObjectLayerWhenDefaultState(Item item) { item->SetObjectLayerWhenDefaultState(); }
  static void SetObjectLayerWhenPutInPlaceState(Item item) { item->SetObjectLayerWhenPutInPlaceState(); }
  static void SetObjectLayerWhenWrong(Item item) { item->SetObjectLayerWhenWrong(); }
  static void SetObjectLayerWhenMovingByScript(Item item) { item->SetObjectLayerWhenMovingByScript(); }

 private:
  bool IsBlocked(const CommonDraggableElement& item) const;
  bool IsDragging() const;
  void LetGo();
  void PutInPlaceEvent(Ref<CommonDraggableElement> item, Ref<SceneObject> slot);
  void MoveSingleItem(Ref<CommonDraggableElement> item, Vec3 position, float rotation, float scale);
  void ScaleObjectWhenPutInPlace(Ref<CommonDraggableElement> item, float scale, float duration);
  void ManageTaskWrong(Ref<CommonDraggableElement> item);
  void ReturnToInitPosition(Ref<CommonDraggableElement> item, bool wrongCase);
  void FlyHome(Ref<CommonDraggableElement> item);
  void Settle(CommonDraggableElement& item);
  void PlaySound(const ClipPtr& clip);

  Ref<RecentTouchWithExceptions> touchHandler_;
  Ref<Collider> lastCollidedSlotOnPutAction_;
  Vec3 deltaPoint_;  // from the finger to the element, and the element's depth
  int finger_ = 0;
};

}  // namespace minigame::CommonDragAndDropSystem
