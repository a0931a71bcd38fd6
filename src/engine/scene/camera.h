// What is seen: the size of the screen in pixels, and the camera that looks at the world.
#pragma once

#include "engine/scene/scene.h"
#include "engine/scene/world.h"

namespace engine {

// In pixels, (0, 0) at the lower left corner. The window sets it; so do tests.
Vec2 ScreenSize();
void SetScreenSize(Vec2 pixels, float dotsPerInch = 160);
float ScreenDpi();  // never 0

class Camera final : public Component {
 public:
  void Fields(FieldList& f) override { f("size", size)("background", background); }

  float size = 5.4f;  // half of the visible height, in world units
  Colour background{0.153f, 0.38f, 0.498f, 1};

  Vec2 ToWorld(Vec2 screenPoint) const;
  Vec2 ToScreen(Vec2 worldPoint) const;
  Vec2 HalfView() const;      // half of what is seen, in world units
  Affine ViewToClip() const;  // world places to -1..1, y up

  static Ref<Camera> Main();            // the first active one
  static constexpr float kDepth = -10;  // what lies before it is neither seen nor touched
};

}  // namespace engine
