// A shelf that slides in at the right edge of the screen, however wide that is, and what lies on it.
//
//   shelf->SetPosition(Vec2{SideShelf::Place(shelf, false), 0});      // out of sight
//   MoveXTo(shelf, SideShelf::Place(shelf, true), 0.5f);
//   item->SetScale(SideShelf::ScaleOf(item, shelf));
#pragma once

#include <algorithm>

#include "engine/pictures/sprite.h"
#include "toolkit/device/screen_utils.h"

namespace minigame::SideShelf {
using namespace engine;

inline float Place(Ref<SceneObject> shelf, bool isShown) {
  const float half = shelf->Get<Sprite>()->Size().x / 2;
  return EngineUtils::ScreenUtils::ScreenWidth(0.5f) + (isShown ? -half : half);
}

// So that a thing is not wider than 85 % of it. Nothing grows.
inline float ScaleOf(Ref<SceneObject> item, Ref<SceneObject> shelf) {
  return std::min(shelf->Get<Sprite>()->Size().x * 0.85f / item->Get<Sprite>()->Size().x, 1.0f);
}

}  // namespace minigame::SideShelf
