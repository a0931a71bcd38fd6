// Vegetables go into their crates: how a game is made on DragAndDropBase.
// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
#pragma once

#include "episodes/examples/example_game.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/hint_timers.h"

namespace Examples {
using namespace minigame::CommonDragAndDropSystem;

class ExampleGame2DragAndDrop : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;
  void CustomActionWhenPointerDown() override;
  void CustomActionWhenPointerUp() override;
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) override;
  void CustomActionWhenWrong(bool largeDistanceButSame) override;
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) override;
  void StartDragDrop() override { hintManager->ChooseToShowDragHint(items); }

  std::vector<Ref<SceneObject>> items;
  Ref<HintManager> hintManager;
  Ref<ExampleGame> game;
};

}  // namespace Examples
