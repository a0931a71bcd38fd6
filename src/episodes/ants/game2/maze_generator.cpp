#include "episodes/ants/game2/maze_generator.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

namespace ants::game2 {

MazeGenerator::MazeGenerator(const MazeGenerationSettings& generation, const MazeItemSettings& items)
    : _mazeGenerationSettings(generation), _mazeItemSettings(items) {
  const auto& [width, height, start, longest] = generation;
  const int shortest = std::abs(width - 1 - start.x) + std::abs(height - 1 - start.y) + 1;
  if (start.x < 0 || start.y < 0 || start.x >= width || start.y >= height || shortest >= longest)
    throw std::invalid_argument("no path through this maze can be so short");
}

// ---- the way

std::vector<Cell> MazeGenerator::GeneratePoints() const {
  for (;;)
    if (auto way = Walk(); static_cast<int>(way.size()) < _mazeGenerationSettings.MaxPathLength) return way;
}

// Goes on at random until it is there or too long. From a dead end it steps back.
std::vector<Cell> MazeGenerator::Walk() const {
  const auto& [width, height, start, longest] = _mazeGenerationSettings;
  const Cell end{width - 1, height - 1};
  std::vector<Cell> way{start}, visited{start};
  while (way.back() != end && static_cast<int>(way.size()) <= longest) {
    const auto free = GetNeighbors(way.back().x, way.back().y, height, width, visited);
    if (free.empty()) {
      way.pop_back();
      continue;
    }
    way.push_back(free[static_cast<std::size_t>(RandomInt(0, static_cast<int>(free.size()) - 1))]);
    visited.push_back(way.back());
  }
  return way;
}

std::vector<Cell> MazeGenerator::GetNeighbors(int x, int y, int rows, int cols, const std::vector<Cell>& visited) {
  std::vector<Cell> free;
  for (const Cell next : {Cell{x + 1, y}, Cell{x, y + 1}, Cell{x - 1, y}, Cell{x, y - 1}}) {
    const bool isInside = next.x >= 0 && next.x < cols && next.y >= 0 && next.y < rows;
    if (isInside && std::ranges::find(visited, next) == visited.end()) free.push_back(next);
  }
  return free;
}

// ---- its pieces

static Direction DirectionBetween(Cell before, Cell cell, Cell after) {
  const bool left = before.x < cell.x || after.x < cell.x;
  const bool right = before.x > cell.x || after.x > cell.x;
  const bool top = before.y < cell.y || after.y < cell.y;
  if (left && right) return Direction::LeftRight;
  if (!left && !right) return Direction::TopBottom;
  if (left) return top ? Direction::LeftTop : Direction::LeftBottom;
  return top ? Direction::RightTop : Direction::RightBottom;
}

MazePath MazeGenerator::GenerateRandomPath() const {
  const auto points = GeneratePoints();
  MazePath path;
  for (std::size_t i = 0; i < points.size(); ++i) {
    if (i == 0 || i + 1 == points.size()) {
      path.Items.push_back({i == 0 ? _mazeItemSettings.StartItem : _mazeItemSettings.EndItem, points[i], 0, {0}});
      continue;
    }
    const MazeSprite& piece = SpriteFor(DirectionBetween(points[i - 1], points[i], points[i + 1]));
    path.Items.push_back({piece.Sprite, points[i], 0, piece.CorrectRotation});
  }
  SetRotation(path);
  return path;
}

const MazeSprite& MazeGenerator::SpriteFor(Direction direction) const {
  const auto& all = _mazeItemSettings.MazeItems;
  const auto found = std::ranges::find(all, direction, &MazeSprite::Direction);
  if (found == all.end()) throw std::invalid_argument("a piece of the path is missing");
  return *found;
}

// No piece begins as it should be. For a straight one half a turn would be right, too.
void MazeGenerator::SetRotation(MazePath& path) const {
  for (std::size_t i = 1; i + 1 < path.Items.size(); ++i) {
    MazeItem& item = path.Items[i];
    const bool isStraight =
        item.Sprite == SpriteFor(Direction::TopBottom).Sprite || item.Sprite == SpriteFor(Direction::LeftRight).Sprite;
    item.RotationZ = item.CorrectRotationZ.front() + 90 * (isStraight ? 1 : RandomInt(1, 3));
  }
}

}  // namespace ants::game2
