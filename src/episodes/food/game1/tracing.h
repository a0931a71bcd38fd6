// The way of a frisbee through the air. Its colour comes out where the frisbee has flown, and sparks follow the finger.
// When it is caught, all of it fades.
#pragma once

#include "minigame/kit/path_tracing.h"

namespace food::game1 {
using namespace minigame;

class FoodBezierTracing : public PathTracing {
 public:
  void OnCreated() override;
  void OnDrag(Pointer& finger) override;
  void Reached(int point) override;
  void Finished() override;

 private:
  void TurnOffDraggableObject();
  Path line_;  // its bends are finer than those between the points
  Vec2 lastSpark_;
};

}  // namespace food::game1
