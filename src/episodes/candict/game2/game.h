// A painted house of sweets falls into six pieces, and the child puts it together again.
#pragma once

#include "engine/screen/canvas_items.h"
#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"

namespace candict::game2 {
using namespace minigame;

class CandictGame2 : public DragToPlace<CommonGameClass> {
 public:
  CandictGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  bool MayTake(Piece) override { return _canTap; }
  void Refused(Piece, Slot) override;
  void CameHome(Piece piece) override { piece->ToFirstSibling(); }
  Task<> Settle(Piece piece, Slot slot) override;
  Routine WrongPause(float pauseDuration);
  Task<> FinalAction();

  Ref<SceneObject> mainPicParent;                   // the frame
  Ref<Image> line;                                  // the cuts
  Ref<SceneObject> pieceParent, targetPieceParent;  // pieces and slots go by the same names
  Ref<Actor> pexo;                                  // looks over the frame
  ClipPtr intro, task, outro, appearPicSound, cardIntoPiecesSound;
  bool _canTap = true;

 private:
  Task<> FallApart();
};

}  // namespace candict::game2
