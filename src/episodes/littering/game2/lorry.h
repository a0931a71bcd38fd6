// The second task: a lorry stands ready, and the litter is loaded. Each piece has its own spot.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"

namespace littering::game2 {
using namespace minigame;

class LitteringGame2Mini2 : public DragToPlace<> {
 public:
  LitteringGame2Mini2();
  void Fields(FieldList& f) override;
  void OnStart() override;

  Task<> Play();

  void Taken(Piece piece) override;
  void TurnsHome(Piece) override { hint.Restart(); }  // it counts from then on
  Task<> Settle(Piece piece, Slot slot) override;

 private:
  float ShelfPlace(bool shown) const;
  Tween EnableShelf(bool enable);
  void EnableSlot(bool enable);

  Ref<SceneObject> bg, slot, shelf;  // the lorry and all around it, the spots' ground, what the pieces come on
  Ref<Actor> driver;
};

}  // namespace littering::game2
