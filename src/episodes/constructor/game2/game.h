// A locomotive of wood comes apart, and the child puts it together again, in any order. Then it rides away.
#pragma once

#include "engine/screen/animator.h"
#include "engine/screen/canvas.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"

namespace constructor::game2 {
using namespace minigame;

// Parts and places have a child "picture". Their own points, which are compared, lie away from it and from each other.
class ConstructorGame2 : public DragToPlace<CommonGameClass> {
 public:
  ConstructorGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void Placed(Piece, Slot) override { StartHintForOnePiece(); }
  void TurnsHome(Piece) override { StartHintForOnePiece(); }
  Task<> Settle(Piece piece, Slot slot) override;

  Ref<CanvasItem> transitionImage;
  Ref<Animator> final;  // the finished model
  ClipPtr intro, task, outro;

 private:
  Task<> DistributeItems();
  Task<> EndAnimation();
};

}  // namespace constructor::game2
