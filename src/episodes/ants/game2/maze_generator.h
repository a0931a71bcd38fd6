// A new path for each game: a random walk over a grid, from the way in to the lower right corner. Cells that the path
// does not touch stay empty.
#pragma once

#include <vector>

#include "engine/pictures/pictures.h"
#include "engine/scene/world.h"

namespace ants::game2 {
using namespace engine;

struct Cell {  // x counts to the right, y downwards
  int x = 0, y = 0;
  void Fields(FieldList& f) { f("x", x)("y", y); }
  friend bool operator==(const Cell&, const Cell&) = default;
};

enum class Direction { LeftRight, TopBottom, LeftBottom, LeftTop, RightBottom, RightTop };  // the sides it joins

struct MazeSprite {
  PictureRef Sprite;
  game2::Direction Direction{};
  std::vector<int> CorrectRotation;  // degrees at which it joins these sides
  void Fields(FieldList& f) { f("Sprite", Sprite)("Direction", Direction)("CorrectRotation", CorrectRotation); }
};

struct MazeItemSettings {
  std::vector<MazeSprite> MazeItems;  // all six directions
  PictureRef StartItem, EndItem;
  void Fields(FieldList& f) { f("MazeItems", MazeItems)("StartItem", StartItem)("EndItem", EndItem); }
};

struct MazeGenerationSettings {
  int Width = 1, Height = 1;
  Cell StartPoint;
  int MaxPathLength = 0;  // every path has fewer cells
  void Fields(FieldList& f) {
    f("Width", Width)("Height", Height)("StartPoint", StartPoint)("MaxPathLength", MaxPathLength);
  }
};

struct MazeItem {
  PictureRef Sprite;
  Cell Position;
  int RotationZ = 0;  // where it stands when the child begins
  std::vector<int> CorrectRotationZ;
};

struct MazePath {
  std::vector<MazeItem> Items;  // from the way in to the way out
};

class MazeGenerator {
 public:
  MazeGenerator(const MazeGenerationSettings& generation, const MazeItemSettings& items);
  MazePath GenerateRandomPath() const;
  static std::vector<Cell> GetNeighbors(int x, int y, int rows, int cols, const std::vector<Cell>& visited);

 private:
  std::vector<Cell> GeneratePoints() const;
  std::vector<Cell> Walk() const;
  const MazeSprite& SpriteFor(Direction direction) const;
  void SetRotation(MazePath& path) const;

  const MazeGenerationSettings& _mazeGenerationSettings;
  const MazeItemSettings& _mazeItemSettings;
};

}  // namespace ants::game2

template <>
struct engine::EnumNames<ants::game2::Direction> {
  static constexpr const char* kNames[] = {"LeftRight", "TopBottom",   "LeftBottom",
                                           "LeftTop",   "RightBottom", "RightTop"};
};
