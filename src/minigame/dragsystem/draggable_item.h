// A thing that a finger can hold, and a place for it. Both are on the object that has the collider.
#pragma once

#include "minigame/dragsystem/drag_input.h"

namespace minigame::DragSystem {

class DefaultDragHandler;

class DraggableItem : public Component {
 public:
  void Fields(FieldList& f) override { f("ItemCenter", ItemCenter)("dragOffsetOnHold", dragOffsetOnHold); }

  bool IsDragActive = true;     // may it be taken?
  Ref<SceneObject> ItemCenter;  // what has to lie over a slot; none: itself
  Vec2 dragOffsetOnHold;        // from the finger; zero: it is held where it was touched
  Vec2 Center() const { return (ItemCenter ? ItemCenter : Ref(Object()))->Position().XY(); }

  // Where it was when it was taken, in the world. On its way back there it keeps them.
  Vec3 DragStartPosition;
  float DragStartRotation = 0;
  Vec2 DragStartScale{1, 1};

  Event<> OnDragHold, OnDragMove, OnDragRelease;
  // What lies under its centre while it moves and when it is let go. Without listeners nobody looks.
  Event<Colliders> OnHoverOverItemsNonAlloc, OnPutOnItemsNonAlloc;

  virtual void DragHoldHandler(Vec2 touchWorldPosition);
  virtual void DragMoveHandler(Vec2 touchWorldPosition);
  virtual void DragReleaseHandler(Vec2 touchWorldPosition);
  virtual void RaycastAndSendEvents(Event<Colliders>& callback);
  virtual void ForceDragRelease(bool isInvokeReleaseHandler);  // without it neither release event comes
  bool IsNeedSaveStartParameters() const;

  Ref<DragSystemLifetimeScope> Scope();

 private:
  Ref<DragSystemLifetimeScope> scope_;
  Vec2 dragOffset_;
};

class BaseSlot : public Component {
 public:
  void Fields(FieldList& f) override { f("PointForItem", PointForItem); }

  Ref<SceneObject> PointForItem;  // where an item lies, and how; none: the slot itself
  SceneObject& Point() const { return PointForItem ? *PointForItem : Object(); }
  Ref<DraggableItem> ItemInSlot;
  bool IsHaveItemInSlot() const { return static_cast<bool>(ItemInSlot); }

  virtual void SetItem(Ref<DraggableItem> draggableItem) { ItemInSlot = draggableItem; }
  virtual void TrySetWrongItemHandler(Ref<DraggableItem> /*draggableItem*/) {}  // it was let go here and must not stay
};

}  // namespace minigame::DragSystem
