#include "episodes/lost/game2/cell.h"

#include <cmath>

namespace lost::game2 {

static const Registered<LostGame2Cell> kCell("lost.game2/LostGame2Cell");

void LostGame2Cell::StartCellSettings() {
  using enum TypeOfCell;
  switch (PlaceInPath) {
    case PlaceInPath::UpCell: ListCanMove = {rightDown, right, upRight}; break;
    case PlaceInPath::DownCell: ListCanMove = {right, downRight, rightUp}; break;
    case PlaceInPath::MiddleCell: ListCanMove = {right, up, down, rightDown, rightUp, downRight, upRight}; break;
  }
  if (IsCellForTurn) std::erase(ListCanMove, right);
}

void LostGame2Cell::Dress(const Sprite& empty, const Sprite& road) {
  CellSprite()->SetPicture(empty.picture);
  RoadSprite->Object().SetActive(true);
  RoadSprite->flipX = road.flipX;
  RoadSprite->flipY = road.flipY;
  RoadSprite->order = road.order;
  RoadSprite->SetPicture(road.picture);
  angle_ = RoadRotation = static_cast<int>(std::lround(road.Object().Angle()) + 360) % 360;
  RoadSprite->Object().SetAngle(static_cast<float>(angle_));
}

Tween LostGame2Cell::Turn(int degrees) {
  angle_ = (angle_ + degrees + 360) % 360;
  return TurnTo(RoadSprite->Object(), static_cast<float>(angle_), 0.2f);
}

bool LostGame2Cell::StandsRight() const {
  const bool isStraight = CellType <= TypeOfCell::down;  // looks the same upside down
  return (angle_ - RoadRotation) % (isStraight ? 180 : 360) == 0;
}

}  // namespace lost::game2
