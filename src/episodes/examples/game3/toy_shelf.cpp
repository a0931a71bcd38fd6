// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
#include "episodes/examples/game3/toy_shelf.h"

#include "engine/screen/input.h"

namespace Examples::Shapes {

static const Registered<ShelfTestGameController> kController("examples.game3/ShelfTestGameController");
static const Registered<ItemsOrderSystem> kOrder("examples.game3/ItemsOrderSystem");
static const Registered<ShelfTestDragAndDrop> kDragAndDrop("examples.game3/ShelfTestDragAndDrop");

void ShelfTestGameController::Fields(FieldList& f) {
  f("items", items)("shelfController", shelfController)("shelfTestCase", shelfTestCase);
}

// The scales are noted before the first wait, and so before this routine starts to fill the shelf.
// Just x is read, which suits things scaled alike in both directions.
Routine ShelfTestGameController::Start() {
  for (const auto& item : items) {
    item->initScale = item->Object().Scale().x;
    item->finalScaleValue = item->finalTransform->Scale().x;
  }
  co_await NextFrame();
  co_await Seconds(0.1f);
  // The roll-in cases bring all the items, the scale-in cases the first two.
  switch (shelfTestCase) {
    case ShelftTestCase::TestRollInWithoutShuffling: RollIn(items); break;
    case ShelftTestCase::TestRollInWithShuffling: RollIn(items, true); break;
    case ShelftTestCase::TestScaleInWithoutShuffling: ScaleIn({items[0], items[1]}); break;
    case ShelftTestCase::TestScaleInWithShuffling: ScaleIn({items[0], items[1]}, true); break;
  }
}

// Q and E bring the first pair, W and R the second. The keys are asked one by one, so two pressed
// in the same frame both take effect.
void ShelfTestGameController::OnUpdate() {
  const Input& input = Input::Now();
  if (input.WentDown(Key::Q)) RollIn({items[0], items[1]});
  if (input.WentDown(Key::W)) RollIn({items[2], items[3]});
  if (input.WentDown(Key::E)) ScaleIn({items[0], items[1]});
  if (input.WentDown(Key::R)) ScaleIn({items[2], items[3]});
}

// The list comes by value and is moved on, so the controller's own items stay complete for the
// check at the end. Run does not wait for the loading to finish.
void ShelfTestGameController::RollIn(CommonShelfController::Items some, bool shuffled) {
  Run(shelfController->LoadRollInItems(std::move(some), shuffled));
}
void ShelfTestGameController::ScaleIn(CommonShelfController::Items some, bool shuffled) {
  Run(shelfController->LoadScaleInItems(std::move(some), shuffled));
}

void ShelfTestDragAndDrop::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("shelfTestGameController", shelfTestGameController)("game", game);
}

void ShelfTestDragAndDrop::CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject>) {
  // The toy leaves the shelf's care first, whether or not it is the last one.
  shelfTestGameController->RemoveItemFromShelf(itemToPlace);
  // Asks the controller's whole list, so a toy that has not come up yet still counts as missing:
  // with four of five in place the game goes on.
  if (!game->EndWhenAllAreInPlace(shelfTestGameController->items)) return;
  const auto shelf = shelfTestGameController->shelfController;
  // The empty shelf slides along x by its own width. That takes 0.5 s, less than the 0.7 s for
  // which ExampleGame::EndGame waits before it celebrates.
  MoveBy(shelf->Object(), {shelf->GetShelfWidth(), 0}, 0.5f);
}

}  // namespace Examples::Shapes
