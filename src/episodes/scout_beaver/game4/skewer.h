// A shelf comes in with vegetables, and each goes to its place on a stick.
#pragma once

#include "engine/pictures/sprite.h"
#include "episodes/scout_beaver/game4/game.h"
#include "minigame/kit/drag_to_place.h"

namespace scout_beaver::game4 {

class ScoutBeaverGame4Mini2 : public DragToPlace<> {
 public:
  ScoutBeaverGame4Mini2();
  void Fields(FieldList& f) override;
  void OnStart() override;

  void Taken(Piece piece) override;
  void TurnsHome(Piece) override { StartHintForOnePiece(); }
  Task<> Settle(Piece piece, Slot slot) override;

  Ref<SceneObject> shelf;
  Ref<Sprite> stick;
  Ref<ScoutBeaver4GameController> _gameController;
  ClipPtr shelfAppearSound, roundIntro, roundOutro, roundTask;

 private:
  Task<> Introduction();
  Task<> EnableShelf(bool enable);
  Task<> AlignObjectsOnShelf();
};

}  // namespace scout_beaver::game4
