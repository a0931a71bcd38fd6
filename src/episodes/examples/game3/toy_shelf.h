// Toys come onto a shelf and go to their places: every way in which a shelf can be filled.
// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
#pragma once

#include "episodes/examples/example_game.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/shelf_controller.h"

namespace Examples::Shapes {
using namespace minigame::CommonDragAndDropSystem;

enum class ShelftTestCase {
  TestRollInWithoutShuffling,
  TestRollInWithShuffling,
  TestScaleInWithoutShuffling,
  TestScaleInWithShuffling,
};

class ShelfTestGameController : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override { Run(Start()); }
  void OnUpdate() override;  // Q, W, E and R fill the shelf anew
  void RemoveItemFromShelf(Ref<CommonDraggableElement> element) { shelfController->RemoveItemFromShelf(element); }

  CommonShelfController::Items items;  // at least four
  Ref<CommonShelfController> shelfController;
  ShelftTestCase shelfTestCase = ShelftTestCase::TestRollInWithoutShuffling;

 private:
  Routine Start();
  void RollIn(CommonShelfController::Items some, bool shuffled = false);
  void ScaleIn(CommonShelfController::Items some, bool shuffled = false);
};

class ItemsOrderSystem : public Component {};  // marks the things that are put in order

class ShelfTestDragAndDrop : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) override;

  Ref<ShelfTestGameController> shelfTestGameController;
  Ref<ExampleGame> game;
};

}  // namespace Examples::Shapes

namespace engine {
template <>
struct EnumNames<Examples::Shapes::ShelftTestCase> {
  static constexpr const char* kNames[] = {"TestRollInWithoutShuffling", "TestRollInWithShuffling",
                                           "TestScaleInWithoutShuffling", "TestScaleInWithShuffling"};
};
}  // namespace engine
