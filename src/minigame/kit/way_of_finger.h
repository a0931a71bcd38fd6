// Where a finger has been since the last frame, in the world: a quick one leaps over what lies between.
//
//   for (const Vec2 place : WayOfFinger(finger, 0.5f)) Wipe(place);   // half a unit apart at the most, and where it is now
#pragma once

#include <vector>

#include "engine/scene/camera.h"

namespace minigame {

template <class Finger>  // Touch or Pointer
std::vector<engine::Vec2> WayOfFinger(const Finger& finger, float apart) {
  const auto camera = engine::Camera::Main();
  const engine::Vec2 from = camera->ToWorld(finger.place - finger.moved), to = camera->ToWorld(finger.place);
  std::vector<engine::Vec2> way(1 + static_cast<std::size_t>(Distance(from, to) / apart));
  for (std::size_t i = 0; i < way.size(); ++i)
    way[i] = Lerp(from, to, static_cast<float>(i + 1) / static_cast<float>(way.size()));
  return way;
}

}  // namespace minigame
