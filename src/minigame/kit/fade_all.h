// A thing fades with all pictures below it:
//
//   FadeAll(bridge, 0, 0.5f);
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/tweens.h"

namespace minigame {
using namespace engine;

inline void FadeAll(Ref<SceneObject> thing, float alpha, float seconds) {
  for (const auto& picture : thing->GetBelow<Sprite>()) FadeTo(picture, alpha, seconds);
}

}  // namespace minigame
