// A thing that a child can drag. It knows where it started, where it belongs and how it moves, and decides nothing: the
// game's DragAndDropBase does, see drag_and_drop_base.h.
//
//   {"name": "items/banana", "at": [-3, -2, 0], "Sprite": {"picture": "things/banana"}, "BoxCollider": {},
//    "minigame/CommonDraggableElement": {"slotObjects": ["/slots/banana"]}}
#pragma once

#include <vector>

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "minigame/drag_and_drop_settings.h"

namespace minigame::CommonDragAndDropSystem {

class MultipleItemsHolder;

enum class InstalledStatus { Installed, NotInstalled, Dragging };

class CommonDraggableElement : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;

  std::vector<Ref<SceneObject>> slotObjects;  // where it belongs
  Ref<SceneObject> initPositionTransform;     // starts there, not where it stands
  Ref<SceneObject> finalTransform;            // how it lies in its slot: place, angle and scale
  // Drawing orders in each phase:
  int putInPlaceSortingLayer = 1, defaultSortingLayer = 1, movingByScriptSortingLayer = 50;
  int draggingSortingLayer = 100, wrongSortingLayer = 99;
  float initScale = 1, finalScaleValue = 1;
  Ref<Sprite> spriteRenderer;                    // none: its own
  Ref<MultipleItemsHolder> multipleItemsHolder;  // the pieces that it is made of, if any
  bool isReturning = false;                      // on its way home, until it has settled somewhere

  Callback<> actionWhenRegisteredOnSlot;
  Callback<> actionWhenPlaced;  // it has reached its place; not for combined elements
  Event<int> ItemLayerChanged;  // the new drawing order

  InstalledStatus GetInstalledStatus() const { return installedStatus_; }
  bool IsInstalled() const { return installedStatus_ == InstalledStatus::Installed; }
  bool IsDragged() const { return installedStatus_ == InstalledStatus::Dragging; }
  void SetAsInstalled();  // no finger takes it any more. A game that wants it back switches its collider on, too
  void SetAsNotInstalled() { installedStatus_ = InstalledStatus::NotInstalled; }
  void SetAsDragging() { installedStatus_ = InstalledStatus::Dragging; }

  // In the world; angles in degrees.
  Vec3 GetInitPosition() const { return initPosition_; }
  void SetInitPosition(Vec3 position) { initPosition_ = position; }
  float GetInitRotation() const { return initRotation_; }
  void SetInitRotation(float rotation) { initRotation_ = rotation; }
  void SetInitScale(float scale) { initScale = scale; }
  void SetFinalScale(float scale) { finalScaleValue = scale; }
  void SetDragRotation(float rotation) { dragRotation_ = rotation; }
  float GetFinalRotation() const;
  bool IsFinalScaleLarger() const { return initScale <= finalScaleValue; }

  void SetObjectLayerWhenDragging();  // it is dragged from now on
  void SetObjectLayerWhenDefaultState() { SetLayer(defaultSortingLayer); }
  void SetObjectLayerWhenPutInPlaceState() { SetLayer(putInPlaceSortingLayer); }
  void SetObjectLayerWhenMovingByScript() { SetLayer(movingByScriptSortingLayer); }
  void SetObjectLayerWhenWrong() { SetLayer(wrongSortingLayer); }
  void DecreaseLastTouchedObjectLayer();  // one step, for the element that was taken after it

  void Rotate(float rotation, float duration, Ease ease);
  void RotateToInitRotation(float duration, Ease ease) { Rotate(initRotation_, duration, ease); }
  void Scale(float scale, float duration, Ease ease);
  void ScaleToInitValue(float duration, Ease ease) { Scale(initScale, duration, ease); }
  void AnimateScalingWithIntermediateValue(float factor, float scale, float time);
  void MoveItem(Vec3 target, float duration, Ease ease, Callback<> onComplete = {});
  void MoveItemWithJump(Vec3 target, float duration, const JumpMoveSettings& jumpSettings, Callback<> onHalf = {},
                        Callback<> onComplete = {});
  void PlayAsWrong(Callback<> onComplete = {});  // 0.6 seconds; does not end when something else moves the element

  // Of a combined element all pieces, and `onComplete` for each of them.
  void Fade(float alpha, float duration, Callback<> onComplete = {});
  void Scale(float scale, float duration, Callback<> onComplete);

 private:
  void SetLayer(int order);

  InstalledStatus installedStatus_ = InstalledStatus::NotInstalled;
  Vec3 initPosition_;
  float initRotation_ = 0, dragRotation_ = 0;
  Ref<BoxCollider> collider_;
};

}  // namespace minigame::CommonDragAndDropSystem
