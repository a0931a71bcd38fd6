/*
 * Checks the layers that are painted on or rubbed off, and the count of what is left to do. The
 * tests draw strokes over a disc and compare pixels, the share left and the box of changed pixels.
 * Watch chooses which pixels count and what they should become, and Stroke then changes them.
 * Taking the changed box empties it, so it is taken once before a stroke is measured.
 */
#include "engine/pictures/paint.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// A yellow disc on nothing.
Pixels Disc(int width, int height) {
  Pixels disc{width, height, {}};
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      // The radius is half the height, so an image narrower than high would cut the disc off.
      // Outside it alpha is 0 too.
      const bool inside = std::hypot(x - width / 2.0, y - height / 2.0) < height / 2.0;
      for (const std::uint8_t channel : {240, 200, 20, 255}) disc.rgba.push_back(inside ? channel : 0);
    }
  return disc;
}

void RubAll(PaintLayer& layer, float radius) {
  const auto width = static_cast<float>(layer.Now().width), height = static_cast<float>(layer.Now().height);
  // The strokes lie one radius apart and overlap. At a height of 100 and a radius of 20 there are
  // six, and no point is more than 10 from the middle of one.
  for (float y = 0; y <= height; y += radius) layer.Stroke({0, y}, {width, y}, {radius});
}

TEST(PaintTest, ColouringInAndRubbingOffBothEndAtNothingLeft) {
  const Pixels disc = Disc(200, 100);
  PaintLayer drawing(200, 100);
  drawing.UsePicture(disc);
  PaintLayer skin(disc);
  EXPECT_EQ(LeftToDo({&drawing, &skin}), 1);  // nobody has looked yet
  EXPECT_EQ(LeftToDo({}), 1);
  // This layer starts empty and has to become the disc, while the skin starts as the disc and has
  // to become nothing.
  drawing.Watch(disc, &disc);
  skin.Watch(disc);
  EXPECT_EQ(LeftToDo({&drawing, &skin}), 1);
  EXPECT_NEAR(drawing.Watched(), kPi * 50 * 50, 100);

  drawing.Stroke({100, -10}, {100, 110}, {.radius = 25, .softness = 0});
  // The stroke covers x from 75 to 125, which is about 0.61 of the disc's area and leaves 0.39.
  // With the untouched skin of equal size the average is 0.7.
  EXPECT_NEAR(LeftToDo({&drawing}), 0.4, 0.02);  // the middle half of a disc
  EXPECT_NEAR(LeftToDo({&drawing, &skin}), 0.7, 0.01);

  RubAll(drawing, 20);
  EXPECT_EQ(LeftToDo({&drawing}), 0);
  EXPECT_EQ(drawing.Now().rgba, disc.rgba);
  RubAll(skin, 20);
  EXPECT_EQ(LeftToDo({&skin}), 0);
  skin.Fill(disc);
  EXPECT_EQ(LeftToDo({&skin}), 1);
  skin.Fill(disc, {0, 0, 0, 0});
  EXPECT_EQ(LeftToDo({&skin}), 0);
  skin.Watch(Pixels{});  // a mask without anything in it
  // Nothing to watch counts as all still to do, so an empty mask never looks finished.
  EXPECT_EQ(LeftToDo({&skin}), 1);
}

TEST(PaintTest, TheCountStaysTrueStrokeByStroke) {
  const Pixels disc = Disc(120, 90);
  PaintLayer layer(120, 90);
  layer.Watch(disc, &disc, 0.2f);
  for (int i = 0; i < 60; ++i) {
    if (i % 3 == 0) layer.UsePicture(disc);
    if (i % 3 == 1) layer.UseColour({0.9f, 0.7f, 0.1f, 0.8f});
    if (i % 3 == 2) layer.UseRubber();
    // Scatters the ends over the layer and beyond its edges: i = 5 and k = 37 give 185, so x = 185
    // % 160 - 20 = 5 and y = 185 % 110 = 75.
    const auto place = [i](int k) { return Vec2{float(i * k % 160 - 20), float(i * k % 110)}; };
    layer.Stroke(place(37), place(71), {.radius = 15, .softness = 1});
    const int counted = layer.Differing();
    // Watching again with the same values counts from the beginning, and the count kept during the
    // stroke must agree.
    layer.Watch(disc, &disc, 0.2f);
    ASSERT_EQ(counted, layer.Differing());
  }
}

TEST(PaintTest, StrokesLeaveNoGapsAndTellWhatTheyChanged) {
  for (const Vec2 to : {Vec2{700, 500}, {700, 100}, {100, 500}, {100, 100}}) {
    PaintLayer layer(800, 600);
    layer.UseColour({1, 0, 0, 1});
    // A new layer counts as changed all over. Taking that box first leaves only the stroke's for
    // the next call.
    EXPECT_EQ(layer.TakeChanged().right, 800);
    layer.Stroke({100, 100}, to, {.radius = 10});
    const PixelBox box = layer.TakeChanged();
    EXPECT_TRUE(layer.TakeChanged().IsEmpty());
    // The longest stroke is 721 pixels, so the samples lie less than 1.5 pixels apart.
    for (float part = 0; part <= 1; part += 0.002f) {
      const Vec2 p = Lerp(Vec2{100, 100}, to, part);
      EXPECT_EQ(layer.Now().rgba[(static_cast<std::size_t>(p.y) * 800 + static_cast<std::size_t>(p.x)) * 4], 255);
    }
    for (int y = 0; y < 600; ++y)
      for (int x = 0; x < 800; ++x)
        if (layer.Now().rgba[(static_cast<std::size_t>(y) * 800 + static_cast<std::size_t>(x)) * 4 + 3])
          ASSERT_TRUE(x >= box.left && x < box.right && y >= box.top && y < box.bottom);
    // The length of the stroke plus a radius of 10 at either end: 620 for the first one.
    EXPECT_NEAR(box.right - box.left, to.x - 100 + 20, 2);
    EXPECT_NEAR(box.bottom - box.top, to.y - 100 + 20, 2);
  }
}

TEST(PaintTest, StrokesBesideTheLayerAreNoHarm) {
  PaintLayer layer(50, 50);
  layer.TakeChanged();
  // Far outside, huge and not a number: each must be turned away before it becomes a pixel index.
  for (const Vec2 p : {Vec2{-500, 20}, {20, -500}, {1e9f, 20}, {20, 1e9f}, {NAN, 0}}) layer.Stroke(p, p);
  layer.Stroke({20, 20}, {20, 20}, {.radius = 0});
  EXPECT_TRUE(layer.TakeChanged().IsEmpty());
}

}  // namespace
}  // namespace engine
