// A new road through the map each time, from any cell of the first column to the last one:
//
//   LostGame2GeneratePath generator(columns);  // of two or three cells, from top to bottom
//   generator.StartSettings();
//   for (const auto& cell : generator.GeneratePath()) ...
#pragma once

#include "episodes/lost/game2/cell.h"

namespace lost::game2 {

using CellList = std::vector<Ref<LostGame2Cell>>;

class LostGame2GeneratePath {
 public:
  explicit LostGame2GeneratePath(std::vector<CellList> rowList) : _rowList(std::move(rowList)) {}

  void StartSettings();     // what each cell may hold
  CellList GeneratePath();  // the cells of the road, in the order of travel

  static TypeOfCell RandomCellType(TypeOfCell lastCell, const LostGame2Cell& currentCell);
  static int NextIndex(TypeOfCell cell);  // rows that it goes down

 private:
  std::vector<CellList> _rowList;
};

}  // namespace lost::game2
