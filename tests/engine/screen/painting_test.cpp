/*
 * Paints on sprites with fingers and with a brush object, then reads single pixels back to see
 * what changed. The surface tests step a world and look at the alpha of the sprite's picture, the
 * share left to do and the progress told. The last test needs no scene: it strokes a layer, hands
 * the changed part to a picture and reads the drawn result from an off-screen window.
 */
#include <gtest/gtest.h>

#include "engine/machine/window.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "engine/screen/paint_surface.h"

namespace engine {
namespace {

// A red square of 2 x 2 units on a screen where a unit is 100 pixels.
class PaintSurfaceTest : public testing::Test {
 protected:
  PaintSurfaceTest() {
    SetScreenSize({1920, 1080});
    MakeObject("camera").Add<Camera>();
  }
  // The object stays inactive while its parts are added, so the surface first becomes active with
  // its picture and rubsOff in place.
  PaintSurface& Surface(Vec2 at, bool rubsOff) {
    SceneObject& object = MakeObject("leaf");
    object.SetPosition(at);
    object.SetActive(false);
    Pixels red{200, 200, std::vector<std::uint8_t>(200 * 200 * 4)};
    for (std::size_t i = 0; i < red.rgba.size(); i += 4) red.rgba[i] = red.rgba[i + 3] = 255;
    object.Add<Sprite>().picture = PictureFromPixels("red", red);
    auto& surface = object.Add<PaintSurface>();
    surface.rubsOff = rubsOff;
    object.SetActive(true);
    return surface;
  }
  // Takes units from the picture's centre with y up, while rows count downwards: {0.5, 0.5} is
  // column 150, row 50. A local x of 1 or y of -1 would already lie outside the picture.
  static int AlphaAt(PaintSurface& surface, Vec2 local) {
    const Pixels now = surface.Object().Get<Sprite>()->picture->Draw(1);
    const int x = static_cast<int>(100 + local.x * 100), y = static_cast<int>(100 - local.y * 100);
    return now.rgba[static_cast<std::size_t>(y * 200 + x) * 4 + 3];
  }
  static Vec2 OnScreen(Vec2 world) { return Vec2{960, 540} + world * 100; }
  World world;
};

TEST_F(PaintSurfaceTest, FingersBringAPictureIn) {
  PaintSurface& leaf = Surface({3, 1}, false);
  std::vector<float> told;
  leaf.onProgress.Add([&](float part) { told.push_back(part); });
  EXPECT_EQ(leaf.LeftToDo(), 1);
  EXPECT_EQ(AlphaAt(leaf, {0.5f, 0.5f}), 0);
  const int finger = Input::Now().PutDown(OnScreen({3.5f, 1.5f}));
  world.Step();
  EXPECT_EQ(AlphaAt(leaf, {0.5f, 0.5f}), 255);
  EXPECT_EQ(AlphaAt(leaf, {0.5f, -0.5f}), 0) << "y points up";
  // The finger jumps from local {0.5, 0.5} to {0.5, -6}. The point checked next lies between them,
  // so the whole way has to be painted and not just its ends.
  Input::Now().MoveTo(finger, OnScreen({3.5f, -5}));  // far beyond the edge, in one go
  world.Step();
  EXPECT_EQ(AlphaAt(leaf, {0.5f, -0.5f}), 255);
  ASSERT_EQ(told.size(), 2u);
  EXPECT_LT(told[0], told[1]);
  EXPECT_NEAR(told[1], 1 - leaf.LeftToDo(), 1e-6f);

  leaf.SetOn(false);
  // This would end at local {-0.7, 0}, but a surface that is off takes no paint. Fill works on it
  // all the same.
  Input::Now().MoveTo(finger, OnScreen({2.3f, 1}));
  world.Step();
  EXPECT_EQ(AlphaAt(leaf, {-0.7f, 0}), 0);
  leaf.Fill(kWhite);
  EXPECT_EQ(leaf.LeftToDo(), 0);
  leaf.Fill({0, 0, 0, 0});
  EXPECT_EQ(leaf.LeftToDo(), 1);
}

TEST_F(PaintSurfaceTest, ABrushRubsACoverOff) {
  PaintSurface& skin = Surface({0, 0}, true);
  skin.Object().Get<Sprite>()->flipX = true;
  skin.Object().SetScale(2);
  PaintSurface& rest = Surface({50, 0}, true);
  SceneObject& knife = MakeObject("knife");
  knife.SetActive(false);
  skin.brush = knife;
  skin.radius = 0.2f;
  rest.brush = knife;
  // At scale 2 this is local {0.5, 0.5}, and the flip makes it {-0.5, 0.5} in the picture. Nothing
  // is rubbed until the knife is active.
  knife.SetPosition(Vec2{1, 1});
  world.Step();
  EXPECT_EQ(skin.LeftToDo(), 1);
  knife.SetActive(true);
  world.Step();
  EXPECT_EQ(AlphaAt(skin, {-0.5f, 0.5f}), 0) << "the picture is mirrored, the finger is not";
  EXPECT_EQ(AlphaAt(skin, {0.5f, 0.5f}), 255);
  knife.SetActive(false);
  knife.SetPosition(Vec2{-1, 1});
  world.Step();
  knife.SetActive(true);
  world.Step();
  EXPECT_EQ(AlphaAt(skin, {0, 0.5f}), 255) << "in between it was lifted";
  const float left = skin.LeftToDo();
  EXPECT_LT(left, 1);
  // An empty list means all surfaces that are on: the untouched one counts 1, so the mean is (1 +
  // left) / 2. Once it is off, only the skin counts.
  EXPECT_NEAR(LeftToPaint({}), (1 + left) / 2, 1e-4f);
  EXPECT_EQ(LeftToPaint({skin}), left);
  rest.SetOn(false);
  EXPECT_EQ(LeftToPaint({}), left);
  Destroy(knife);
  Destroy(skin.Object());
  world.Step();
  world.Step();
  EXPECT_EQ(LeftToPaint({}), 1) << "nothing to count is not done";
}

// What the graphics card has after a stroke is what the layer has.
TEST(PaintedPictureTest, ReachesTheScreenInParts) {
  Window window({.title = "test", .width = 200, .height = 200, .offScreen = true});
  Painter painter;
  PaintLayer layer(200, 200);
  const auto picture = PictureFromPixels("layer", layer.Now());
  // The picture was just made from these pixels, so this result is dropped and the loop passes on
  // only what the strokes change.
  layer.TakeChanged();
  layer.UseColour({1, 0, 0, 1});
  // The ground is blue, so red shows only where the layer is painted. The view is scaled so that a
  // pixel of the layer is read at the same x and y in the window.
  const auto redAt = [&](int x, int y) {
    painter.Begin(Colour{0, 0, 1, 1});
    painter.SetView({0.01f, 0, 0, 0.01f, 0, 0});
    painter.Draw(*picture, Affine{});
    painter.End();
    return painter.Read().rgba[static_cast<std::size_t>(y * 200 + x) * 4];
  };
  EXPECT_EQ(redAt(60, 150), 0);
  // Each dot is handed over by itself, and the second must leave the first in place. The point
  // {150, 150} mixes the two dots' coordinates and must stay unpainted.
  for (const Vec2 dot : {Vec2{60, 150}, Vec2{150, 30}}) {
    layer.Stroke(dot, dot, {.radius = 10});
    picture->ChangePixels(layer.Now(), layer.TakeChanged());
  }
  EXPECT_EQ(redAt(60, 150), 255);
  EXPECT_EQ(redAt(150, 30), 255);
  EXPECT_EQ(redAt(150, 150), 0);
  // A dot in the corner reaches beyond the layer, so the changed part has to end at its edges.
  layer.Stroke({0, 199}, {0, 199}, {.radius = 10});
  picture->ChangePixels(layer.Now(), layer.TakeChanged());
  EXPECT_EQ(redAt(1, 198), 255);
}

}  // namespace
}  // namespace engine
