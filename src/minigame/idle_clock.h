// Counts the time in which a child does nothing. For a game with a hint of its own:
//
//   void Garden::OnUpdate() { if (idle.IsDue()) leaf->Play(0, "wave"); }
//   void Garden::OnPointerDown(Pointer&) { idle.Restart(); }
#pragma once

#include "engine/scene/world.h"

namespace minigame {
using namespace engine;

struct IdleClock {
  float period = 8;  // seconds until the first time, and from one to the next
  bool isOn = false;
  float left = 0;

  void Start() { isOn = true, Restart(); }
  void Restart() { left = period; }  // on or off stays as it was
  void Stop() { isOn = false, Restart(); }

  // Asked once a frame. True in the frame after the time has run out.
  bool IsDue() {
    if (!isOn) return false;
    if (left >= 0) return left -= FrameSeconds(), false;
    Restart();
    return true;
  }
};

}  // namespace minigame
