// The first task: litter drops into view, and each piece belongs into the bin that shows it.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"

namespace littering::game1 {
using namespace minigame;

class LitteringGame1Mini1 : public DragToPlace<> {
 public:
  LitteringGame1Mini1();
  void Fields(FieldList& f) override;
  void OnStart() override;

  Task<> Play();

  Task<> Settle(Piece piece, Slot slot) override;

 private:
  Task<> DropItems();
  ClipPtr intro, task, outro;
};

}  // namespace littering::game1
