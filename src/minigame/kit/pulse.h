// A thing that asks to be taken: it swells and shrinks softly, without end, until KillTweens(thing).
//
//   Pulse(marker);
//   void Game::OnPointerDown(Pointer&) { KillTweens(marker); ScaleTo(marker, 1, 0.1f); }
#pragma once

#include "engine/scene/tweens.h"

namespace minigame {
using namespace engine;

inline void Pulse(Ref<SceneObject> thing, float to = 1.05f, float andTo = 0.95f, float seconds = 1) {
  ScaleTo(thing, to, seconds).Ease(Ease::InOutSine).Then([=] { Pulse(thing, andTo, to, seconds); });
}

}  // namespace minigame
