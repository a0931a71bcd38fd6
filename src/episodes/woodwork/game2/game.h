// A house is built: walls, an upper floor, a roof and a door. Each time one of three parts fits its outline.
#pragma once

#include "engine/pictures/sprite.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"

namespace woodwork::game2 {
using namespace minigame;

// Stands above the parts, which are named like the outlines that they fit.
class woodworkGame2 : public DragToPlace<CommonGameClass> {
 public:
  woodworkGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  Task<> EndGame() override;

  Task<> Settle(Piece item, Slot silhouette) override;
  void ShowHint() override;

  std::vector<Piece> _walls, _heads, _roofs, _doors;  // three each
  std::vector<Slot> _silhouettes;                     // one a round
  Ref<SceneObject> _mainSilhouette;                   // the house
  Ref<Sprite> _tray;                                  // under the parts that wait
  std::vector<float> _scales;                         // of the parts while they wait, one a round
  ClipPtr intro, task, outro;
  ClipPtr appearSoundEffect, finalSoundEffect, objectPutSoundEffect;

 private:
  int _order = 5;  // of the next part in the house
};

}  // namespace woodwork::game2
