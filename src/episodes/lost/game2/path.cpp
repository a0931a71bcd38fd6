#include "episodes/lost/game2/path.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "minigame/kit/any_of.h"

namespace lost::game2 {

using enum TypeOfCell;

void LostGame2GeneratePath::StartSettings() {
  for (const CellList& column : _rowList)
    for (const auto& cell : column) {
      if (&column == &_rowList.front() || &column == &_rowList.back()) {
        cell->ListCanMove = {right};
        continue;
      }
      cell->PlaceInPath = cell == column.front()  ? PlaceInPath::UpCell
                          : cell == column.back() ? PlaceInPath::DownCell
                                                  : PlaceInPath::MiddleCell;
      cell->StartCellSettings();
    }
}

CellList LostGame2GeneratePath::GeneratePath() {
  CellList path;
  TypeOfCell last = right;
  int row = RandomInt(0, static_cast<int>(_rowList.front().size()) - 1);
  for (const CellList& column : _rowList) {
    do {  // up or down within the column, as long as the road turns that way
      const auto& cell = column.at(static_cast<std::size_t>(row));
      cell->IsBusy = true;
      cell->CellType = last = RandomCellType(last, *cell);
      path.push_back(cell);
      row += NextIndex(last);
    } while (NextIndex(last) != 0);
  }
  path.front()->IsReady = path.back()->IsReady = true;
  return path;
}

TypeOfCell LostGame2GeneratePath::RandomCellType(TypeOfCell lastCell, const LostGame2Cell& currentCell) {
  const int entersBy = NextIndex(lastCell);
  std::vector<TypeOfCell> fitting = entersBy > 0   ? std::vector{down, downRight}
                                    : entersBy < 0 ? std::vector{up, upRight}
                                                   : std::vector{right, rightDown, rightUp};
  std::erase_if(fitting, [&](TypeOfCell type) { return std::ranges::count(currentCell.ListCanMove, type) == 0; });
  return minigame::AnyOf(fitting);
}

int LostGame2GeneratePath::NextIndex(TypeOfCell cell) {
  switch (cell) {
    case up:
    case rightUp: return -1;
    case down:
    case rightDown: return 1;
    default: return 0;
  }
}

}  // namespace lost::game2
