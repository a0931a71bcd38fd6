#include "episodes/time/game2/arrow.h"

#include "engine/scene/world.h"

namespace sport_time::game2 {

Kick TimeGame2Arrow::ArrowMoveCommand(bool isStart) {
  if (isStart) return RandomStartArrow(), Kick::Null;
  KillTweens(_arrow);
  const float whole = _arrow->Angle(), angle = whole > 180 ? whole - 360 : whole;
  if (angle > _arrowMinValue / 2) return Kick::WeakKick;
  if (angle < _arrowMaxValue / 2) return Kick::StrongKick;
  return Kick::RightKick;
}

void TimeGame2Arrow::RandomStartArrow() {
  const bool fromMax = RandomInt(0, 1) == 1;
  const float from = fromMax ? _arrowMaxValue : _arrowMinValue;
  _arrow->SetAngle(from);
  TurnTo(_arrow, from, 0.5f).Then([=, this] {
    fromMax ? Move({_arrowMiddleValue}) : Move({_arrowMiddleValue, _arrowMaxValue, _arrowMiddleValue});
  });
}

void TimeGame2Arrow::StartMoveArrow() { Move({_arrowMinValue, _arrowMiddleValue, _arrowMaxValue, _arrowMiddleValue}); }

void TimeGame2Arrow::Move(std::vector<float> angles) {
  if (angles.empty()) return StartMoveArrow();
  const float next = angles.front();
  angles.erase(angles.begin());
  TurnTo(_arrow, next, _moveAnimationDuration).Ease(Ease::InOutSine).Then([=, this] { Move(angles); });
}

}  // namespace sport_time::game2
