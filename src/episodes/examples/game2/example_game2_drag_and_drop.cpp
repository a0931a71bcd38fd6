// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
#include "episodes/examples/game2/example_game2_drag_and_drop.h"

#include "engine/base/log.h"

namespace Examples {
namespace {

const Registered<ExampleGame2DragAndDrop> kGame("examples.game2/ExampleGame2DragAndDrop");

// Gives an empty name for an empty Ref, so the hooks can log touchedObject even when nothing is
// held.
std::string NameOf(Ref<SceneObject> object) { return object ? object->name : ""; }

}  // namespace

void ExampleGame2DragAndDrop::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("items", items)("hintManager", hintManager)("game", game);
}

// A press takes the hint away. It is asked for again when the piece has returned or has been put
// in place.
void ExampleGame2DragAndDrop::CustomActionWhenPointerDown() {
  hintManager->ResetHint();
  Log("SOME CUSTOM ACTION WHEN ELEMENT PRESSED: " + NameOf(touchedObject));
}

void ExampleGame2DragAndDrop::CustomActionWhenPointerUp() {
  Log("SOME CUSTOM ACTION WHEN ELEMENT RELEASED: " + NameOf(touchedObject));
}

void ExampleGame2DragAndDrop::CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) {
  hintManager->ChooseToShowDragHint(items);
  Log("SOME CUSTOM ACTION WHEN ELEMENT RETURN COMPLETED: " + itemToReturn->Object().name);
}

// Either kind of miss gets the same answer, so the flag is not read. The hint is left to the hook
// that runs once the piece is back.
void ExampleGame2DragAndDrop::CustomActionWhenWrong(bool) {
  game->BeSad();
  Log("SOME CUSTOM ACTION WHEN ELEMENT PUT IN WRONG PLACE: " + NameOf(touchedObject));
}

// The slot must not be empty, as its name is read for the log.
void ExampleGame2DragAndDrop::CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace,
                                                               Ref<SceneObject> slot) {
  hintManager->ChooseToShowDragHint(items);
  Log("SOME CUSTOM ACTION WHEN ELEMENT INSTALLED: " + itemToPlace->Object().name + " to " + slot->name);
  // Asks the draggable elements below this object, not the list of items, which serves the hints.
  // With four vegetables the first three calls change nothing, and the fourth starts the ending.
  game->EndWhenAllAreInPlace(Object().GetBelow<CommonDraggableElement>());
}

}  // namespace Examples
