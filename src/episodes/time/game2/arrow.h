// The arrow over the ball. It swings to and fro, and how it stands when the child taps decides the kick.
#pragma once

#include "engine/scene/tweens.h"

namespace sport_time::game2 {
using namespace engine;

enum class Kick { Null, StrongKick, RightKick, WeakKick };

class TimeGame2Arrow {
 public:
  TimeGame2Arrow() = default;
  // The ends of its way and a place between them, in degrees. The minimum is the left one and so the larger.
  TimeGame2Arrow(Ref<SceneObject> arrow, float arrowMinValue, float arrowMiddleValue, float arrowMaxValue)
      : _arrow(arrow),
        _arrowMinValue(arrowMinValue),
        _arrowMiddleValue(arrowMiddleValue),
        _arrowMaxValue(arrowMaxValue) {}

  Kick ArrowMoveCommand(bool isStart);  // true: it begins to swing. False: it stops, and tells the kick

 private:
  void RandomStartArrow();
  void StartMoveArrow();
  void Move(std::vector<float> angles);  // one after the other, then on and on

  Ref<SceneObject> _arrow;
  float _arrowMinValue = 0, _arrowMiddleValue = 0, _arrowMaxValue = 0;
  float _moveAnimationDuration = 1.5f;  // from one to the next
};

}  // namespace sport_time::game2
