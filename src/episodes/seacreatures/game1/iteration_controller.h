// One round: things lie on the shelf, and the creature wants one of them.
#pragma once

#include <vector>

#include "episodes/seacreatures/game1/character_view.h"
#include "episodes/seacreatures/rounds.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/hint_timers.h"
#include "minigame/shelf_controller.h"

namespace seacreatures::game1 {
using namespace CommonDragAndDropSystem;

class ItemView : public CommonDraggableElement {
 public:
  void Init(seacreatures::GameItem gameItem, Ref<SceneObject> slot, Vec2 defaultPosition);
  void Hide(bool instant);  // at once, or it shrinks
  seacreatures::GameItem GameItem;
};

class IterationController : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;

  Task<> StartIteration(Iteration iteration, ClipPtr prompt, bool isLastIteration);
  Task<> ShowShelf();
  Task<> HideShelf();
  Event<> OnIterationComplete;

  void CustomActionWhenPointerDown() override { _hintManager->StopHint(); }
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) override;
  void CustomActionWhenWrong(bool) override { _characterView->PlayWrongAsync(); }
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement>, Ref<SceneObject>) override {
    PlayRightPlacement();
  }

 private:
  Task<> PlayRightPlacement();
  void StartHint();
  void TakeAway(Ref<ItemView> item);

  Ref<CommonShelfController> _shelfController;
  Ref<CharacterView> _characterView;  // is the slot, too
  Ref<HintManager> _hintManager;
  std::vector<Ref<ItemView>> _items;
  ClipPtr ShelfInSound, ShelfOutSound;
  Iteration iteration_;
  bool isLastIteration_ = false, isRoundOver_ = false;
};

}  // namespace seacreatures::game1
