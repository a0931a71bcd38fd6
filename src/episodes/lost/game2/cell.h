// A cell of the map, and the tile of road that it may hold.
#pragma once

#include <vector>

#include "engine/pictures/sprite.h"

namespace lost::game2 {
using namespace engine;

// Which edges a tile joins, and how the friends go through it.
enum class TypeOfCell { right, up, down, rightDown, rightUp, downRight, upRight };

enum class PlaceInPath { UpCell, DownCell, MiddleCell };  // in its column

class LostGame2Cell : public Component {
 public:
  void Fields(FieldList& f) override { f.Child("RoadSprite", RoadSprite)("IsCellForTurn", IsCellForTurn); }

  void StartCellSettings();  // fills ListCanMove by its place
  Ref<Sprite> CellSprite() const { return Object().Get<Sprite>(); }

  void Dress(const Sprite& empty, const Sprite& road);  // takes over how these look
  Tween Turn(int degrees);
  bool StandsRight() const;

  Ref<Sprite> RoadSprite;  // inactive until the road is shown
  game2::PlaceInPath PlaceInPath = PlaceInPath::UpCell;
  TypeOfCell CellType = TypeOfCell::right;  // of the road in it
  int RoadRotation = 0;                     // its angle when it is right
  std::vector<TypeOfCell> ListCanMove;      // what it may hold
  bool IsCellForTurn = false;               // the road has to bend here
  bool IsBusy = false;                      // it is on the road
  bool IsReady = false;                     // its tile stands right, and stays so

 private:
  int angle_ = 0;  // where its tile turns to: whole quarters, whenever it is asked
};

}  // namespace lost::game2
