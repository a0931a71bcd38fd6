// Ten fingers that do all that fingers can do, anywhere and at any moment, and always in the same way.
#pragma once

#include <random>

#include "engine/scene/camera.h"
#include "engine/scene/world.h"
#include "engine/screen/input.h"

class WildHands {
 public:
  explicit WildHands(unsigned seed) : random_(seed) {}

  int Any(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }

  void Scribble() {  // for a frame
    using engine::Input;
    engine::World& world = engine::World::Now();
    const int finger = Any(0, 9);
    switch (Any(0, 9)) {
      case 0:
      case 1:
      case 2: Input::Now().PutDown(AnyPlace()); break;
      case 3:
      case 4: Input::Now().Lift(finger); break;
      case 5:
        if (Any(0, 50) == 0) Input::Now().CancelAll();
        break;
      case 6:
        if (Any(0, 100) == 0) world.TellPause(true), world.TellPause(false);
        break;
      default: Input::Now().MoveTo(finger, AnyPlace());
    }
    world.Step();
  }

 private:
  engine::Vec2 AnyPlace() {
    return engine::ScreenSize() * engine::Vec2{Any(0, 1000) / 1000.0f, Any(0, 1000) / 1000.0f};
  }
  std::mt19937 random_;
};
