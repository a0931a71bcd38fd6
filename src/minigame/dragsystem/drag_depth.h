// Lifts an item over the others while it is held and on its way back. Beside its DefaultDragHandler.
#pragma once

#include "engine/pictures/sprite.h"
#include "minigame/dragsystem/default_drag_handler.h"

namespace minigame::DragSystem {

class DragDepth : public Component {
 public:
  void OnStart() override;  // after the handler has begun to listen: what it does on a hold comes first

  virtual void SetDepth_Default() = 0;
  virtual void SetDepth_Return() = 0;
  virtual void SetDepth_Drag() = 0;

 private:
  void SetInWrongSlotHandler(Ref<BaseSlot>) { SetNormalDepthWhenReturnCompleted(); }
  void SetEmptySpaceHandler() { SetNormalDepthWhenReturnCompleted(); }
  Task<> SetNormalDepthWhenReturnCompleted();
  Ref<DefaultDragHandler> dragHandler_;
};

class DragDepth_PositionZ : public DragDepth {  // less is nearer to the eye
 public:
  void Fields(FieldList& f) override;
  void SetDepth_Default() override { Set(positionZ_default); }
  void SetDepth_Return() override { Set(positionZ_return); }
  void SetDepth_Drag() override { Set(positionZ_drag); }
  float positionZ_default = 0, positionZ_return = -1, positionZ_drag = -2;

 private:
  void Set(float depth);
};

class DragDepth_SortingOrder : public DragDepth {
 public:
  void Fields(FieldList& f) override;
  void SetDepth_Default() override { spriteRenderer->order = sortingOrder_default; }
  void SetDepth_Return() override { spriteRenderer->order = sortingOrder_return; }
  void SetDepth_Drag() override { spriteRenderer->order = sortingOrder_drag; }
  Ref<Sprite> spriteRenderer;
  int sortingOrder_default = 0, sortingOrder_return = 1, sortingOrder_drag = 2;
};

}  // namespace minigame::DragSystem
