#include "episodes/bees/game1/labyrinth.h"

#include <algorithm>

#include "engine/pictures/sprite.h"

namespace bees::game1 {

static const Registered<LabyrinthManager> kLabyrinthManager("bees.game1/LabyrinthManager");
static const Registered<LabyrinthGenerator> kLabyrinthGenerator("bees.game1/LabyrinthGenerator");

void LabyrinthGenerator::Fields(FieldList& f) {
  f("width", width)("height", height)("rows", rows)("columns", columns)("entrance", entrance)("exit", exit);
  f("across", across)("down", down);
}

void LabyrinthGenerator::OnCreated() {
  DisableAll();
  GenerateMaze();
  InstantiateWalls();
}

void LabyrinthGenerator::DisableAll() {
  for (const auto* lines : {&rows, &columns})
    for (const auto& line : *lines)
      for (const auto& piece : line->Children()) {
        piece->Get<Sprite>()->SetPicture(lines == &rows ? across : down);
        piece->SetActive(false);
      }
}

// A walk that breaks through to any new cell, and goes back where there is none.
void LabyrinthGenerator::GenerateMaze() {
  const auto size = [](int count) { return static_cast<std::size_t>(count); };
  horizontalWalls.assign(size(width), std::vector<bool>(size(height + 1), true));
  verticalWalls.assign(size(width + 1), std::vector<bool>(size(height), true));
  visited.assign(size(width), std::vector<bool>(size(height), false));

  const int x = RandomInt(0, width - 1), y = RandomInt(0, height - 1);
  std::vector<Cell> way{{x, y}};
  visited[size(x)][size(y)] = true;
  while (!way.empty()) {
    const auto free = GetUnvisitedNeighbors(way.back());
    if (free.empty()) {
      way.pop_back();
      continue;
    }
    const Cell next = free[size(RandomInt(0, static_cast<int>(free.size()) - 1))];
    RemoveWall(way.back(), next);
    visited[size(next.x)][size(next.y)] = true;
    way.push_back(next);
  }
  for (const Cell gap : {entrance, exit}) verticalWalls.at(size(gap.x)).at(size(gap.y)) = false;
}

std::vector<LabyrinthGenerator::Cell> LabyrinthGenerator::GetUnvisitedNeighbors(Cell cell) const {
  std::vector<Cell> free;
  const auto [x, y] = cell;
  for (const Cell next : {Cell{x - 1, y}, Cell{x + 1, y}, Cell{x, y - 1}, Cell{x, y + 1}}) {
    const bool isInside = next.x >= 0 && next.x < width && next.y >= 0 && next.y < height;
    if (isInside && !visited[static_cast<std::size_t>(next.x)][static_cast<std::size_t>(next.y)]) free.push_back(next);
  }
  return free;
}

void LabyrinthGenerator::RemoveWall(Cell currentCell, Cell chosenCell) {
  auto& walls = currentCell.x != chosenCell.x ? verticalWalls : horizontalWalls;
  const auto x = static_cast<std::size_t>(std::max(currentCell.x, chosenCell.x));
  const auto y = static_cast<std::size_t>(std::max(currentCell.y, chosenCell.y));
  walls[x][y] = false;
}

void LabyrinthGenerator::InstantiateWalls() {
  for (int y = 0; y <= height; ++y)
    for (int x = 0; x < width; ++x)
      if (horizontalWalls[static_cast<std::size_t>(x)][static_cast<std::size_t>(y)])
        rows.at(static_cast<std::size_t>(y))->Child(x)->SetActive(true);
  for (int x = 0; x <= width; ++x)
    for (int y = 0; y < height; ++y)
      if (verticalWalls[static_cast<std::size_t>(x)][static_cast<std::size_t>(y)])
        columns.at(static_cast<std::size_t>(x))->Child(y)->SetActive(true);
}

}  // namespace bees::game1
