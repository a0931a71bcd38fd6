// An ant builds a tower of wooden blocks, one after the other. The place of the next one shows which it is.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"

namespace constructor::game3 {
using namespace minigame;

class ConstructorGame3 : public DragToPlace<CommonGameClass> {
 public:
  ConstructorGame3();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void TurnsHome(Piece) override { hint.Restart(); }  // it counts from then on
  Task<> Settle(Piece piece, Slot slot) override;

  std::vector<Slot> buildingOrder;  // `slots` has the one whose turn it is
  Ref<Actor> antRig;
  ClipPtr intro, outro, antRightSound, antFinalSound;
  std::vector<ClipPtr> tasks, outros;  // one for each slot

 private:
  void ShowNextSlot(std::size_t number);
};

}  // namespace constructor::game3
