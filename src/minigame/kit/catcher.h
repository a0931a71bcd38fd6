// What catches things that fall: it slides along its line to where a finger is, and is never cut off by the edge.
//
//   Catcher catcher;
//   catcher.SlideTo(touch.place, this, _jar, _jar->Get<Sprite>());   // the picture says how wide it is
#pragma once

#include <algorithm>

#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "minigame/actions_utils.h"

namespace minigame {
using namespace engine;

class Catcher {
 public:
  static constexpr float kSpeed = 20;  // world units in a second

  // `finger` in pixels. The component runs the way, in place of the one before.
  void SlideTo(Vec2 finger, Component* runner, Ref<SceneObject> thing, Ref<Sprite> picture) {
    const float x = ClampToScreenBounds(Camera::Main()->ToWorld(finger).x, picture);
    way_.Stop();
    way_ = runner->Run(ActionsUtils::MoveByXOverSpeed(thing, x, kSpeed));
  }
  void Stop() { way_.Stop(); }

 private:
  static float ClampToScreenBounds(float x, Ref<Sprite> picture) {
    const float middle = Camera::Main()->Object().Position().x;
    const float room = Camera::Main()->HalfView().x - picture->Bounds().Size().x / 2;
    return std::clamp(x, middle - room, middle + room);
  }
  Task<> way_;
};

}  // namespace minigame
