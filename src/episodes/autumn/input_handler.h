// Tells where the finger is that came last, for as long as it is down:
//
//   input.OnMove.Add(this, &AutumnGame2::HandleTouchMovement);
//   void AutumnGame2::OnUpdate() { input.ProcessInput(); }
#pragma once

#include "engine/input.h"

namespace autumn {
using namespace engine;

class InputHandler {
 public:
  void ProcessInput() {
    for (const Touch& touch : Input::Now().Touches())
      if (touch.phase == TouchPhase::Began || touch.id == _lastTouchId) {
        _lastTouchId = touch.id;
        HandleLatestTouch(touch);
      }
  }

  bool _ignoreUIOverlay = false;  // else a finger on the interface counts for nothing
  Event<Vec2> OnMove;             // a place on the screen, in every frame
  Event<> OnTouchEnded;

 private:
  void HandleLatestTouch(const Touch& touch) {
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) return OnTouchEnded();
    if (_ignoreUIOverlay || !IsOverInterface(touch.place)) OnMove(touch.place);
  }

  int _lastTouchId = 0;
};

}  // namespace autumn
