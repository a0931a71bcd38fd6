// Four plugs on a board of cells. Each is drawn along its own way, cell by cell, and leaves a cable; at its end a lamp goes
// on.
#pragma once

#include "engine/pictures/sprite.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/idle_hint.h"

namespace electricity::game1 {
using namespace minigame;

struct Cell {
  int row = 0, column = 0;
  friend bool operator==(Cell, Cell) = default;
};

struct Route {  // what the scene says of it
  void Fields(FieldList& f) {
    f("plug", plug)("lamp", lamp)("moveSound", moveSound)("inSocketSound", inSocketSound)("turnOnSound", turnOnSound);
  }
  Ref<SceneObject> plug;  // with a child "plugged"
  Ref<Sprite> lamp;       // its light
  ClipPtr moveSound, inSocketSound, turnOnSound;

  float startAngle = 0;                  // of the plug
  std::vector<Cell> visited;             // the first one is where the plug begins
  std::vector<Ref<SceneObject>> cables;  // one into each visited cell but the first
};

// Stands above the plugs.
class ElectricityGameOne : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;

  Ref<Sprite> cellTemplate, cableTemplate, socketTemplate;
  Ref<SceneObject> _firstCellPos;  // the middle of the upper left cell
  std::vector<Route> routes;
  ClipPtr intro, task, outro, finishSound;
  IdleHint hint;

 private:
  void GridSetup();
  Vec2 PlaceOf(Cell cell) const;
  SceneObject& LayCable(Cell from, Cell to);
  Sprite& CellAt(Cell cell) { return *cells_[static_cast<std::size_t>(cell.row * 5 + cell.column)]; }
  void Check();
  void MoveOn(Cell cell);
  void MoveBack(std::size_t count);  // so many visited cells are left
  void Finish();
  Task<> LightsOn(std::size_t route);
  Task<> End();
  void ShowHint();

  std::vector<Ref<Sprite>> cells_;
  int index = -1;  // the route of the plug in the hand
  int finger_ = -1;
  Vec2 marker_;  // follows the finger, a little behind
  int a = 0;     // lamps that are on
};

}  // namespace electricity::game1
