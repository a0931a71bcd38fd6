// A labyrinth of flower beds, carved anew each time with exactly one way between any two cells.
#pragma once

#include <vector>

#include "engine/pictures/pictures.h"
#include "engine/scene/world.h"

namespace bees::game1 {
using namespace engine;

class LabyrinthManager : public Component {
 public:
  void Fields(FieldList& f) override { f("EndPoint", EndPoint); }
  Ref<SceneObject> EndPoint;  // where Pexo wants to go
};

// All pieces of wall are there from the start; it switches on those that stand. Wall lines are counted from 0 on: row 0
// lies above the upper cells, column 0 to the left of the first ones.
class LabyrinthGenerator : public Component {
 public:
  struct Cell {
    int x = 0, y = 0;
    void Fields(FieldList& f) { f("x", x)("y", y); }
  };
  void Fields(FieldList& f) override;
  void OnCreated() override;  // so that the ground can be baked right after

  int width = 5, height = 4;              // cells
  std::vector<Ref<SceneObject>> rows;     // height + 1 lines; their children are the pieces, from the left
  std::vector<Ref<SceneObject>> columns;  // width + 1 lines, from above
  Cell entrance, exit;                    // gaps: a column, and the piece in it
  PictureRef across, down;                // what the pieces look like

 private:
  using Grid = std::vector<std::vector<bool>>;  // [x][y]
  void DisableAll();
  void GenerateMaze();
  void InstantiateWalls();
  std::vector<Cell> GetUnvisitedNeighbors(Cell cell) const;
  void RemoveWall(Cell currentCell, Cell chosenCell);
  Grid horizontalWalls, verticalWalls, visited;  // does the piece stand? has the walk been there?
};

}  // namespace bees::game1
