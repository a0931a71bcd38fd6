// While nobody touches anything, the hand shows how to rub or to colour: a zig-zag over four places, again and again.
//
//   void Potato::Fields(FieldList& f) { hint.Fields(f); }          // "first": "/hint-points/1", ...
//   void Potato::OnPointerDown(Pointer&) { hint.Stop(); }
//   void Potato::OnPointerUp(Pointer&) { hint.Start(); }
#pragma once

#include "minigame/hint_controller.h"
#include "minigame/kit/idle_hint.h"

namespace minigame {

class ZigZagHint {
 public:
  void Fields(FieldList& f) {
    f("_time", idle.period)("_hintObj", _hintObj)("first", first)("second", second)("third", third)("final", final);
  }
  void Start() {
    if (_hintObj) _hintObj->SetActive(true);
    idle.Start([this] { HintController::ShowHintZigZag(first, second, third, final, 0.35f, 1.5f); });
  }
  void Stop() {
    if (_hintObj) _hintObj->SetActive(false);
    idle.Stop();
  }

  IdleHint idle;
  Ref<SceneObject> _hintObj;  // seen while it counts; none is needed
  Ref<SceneObject> first, second, third, final;
};

}  // namespace minigame
