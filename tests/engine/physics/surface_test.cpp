/*
 * These tests bake walkable ground from a room and its obstacles, look for ways across it, and let
 * a Walker follow them. The surface knows nothing of the walker: the caller keeps the place, hands
 * it to Step with the surface on each frame, and takes back the new one. That is why a test can
 * move the walker or bake the surface anew between two steps.
 */
#include "engine/physics/surface.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::vector<Vec2> Rectangle(float left, float bottom, float right, float top) {
  return {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
}

float LengthOf(const std::vector<Vec2>& way) {
  float length = 0;
  for (std::size_t i = 1; i < way.size(); ++i) length += Distance(way[i - 1], way[i]);
  return length;
}

// A room of 12 x 8 with a wall across that leaves a gap at the top, and a closed cell in the lower right corner.
class WalkTest : public testing::Test {
 protected:
  WalkTest() { surface.Bake({room, {Rectangle(5, 0, 6, 6), Rectangle(9, 0, 9.2f, 3), Rectangle(9, 2.8f, 12, 3)}}); }
  // Members are set before the constructor's body runs, so Bake already finds the room filled.
  const std::vector<std::vector<Vec2>> room{Rectangle(0, 0, 12, 8)};
  WalkSurface surface;
};

TEST_F(WalkTest, WaysLeadAroundWallsAndAsNearAsTheyCan) {
  const auto around = surface.FindPath({2, 1}, {7.5f, 1});
  EXPECT_NEAR(LengthOf(around), 12.6, 0.4);
  EXPECT_EQ(around.front(), (Vec2{2, 1}));
  EXPECT_LT(Distance(around.back(), {7.5f, 1}), 0.01);
  struct Case {
    Vec2 goal, end;
  };
  // Ways keep about 0.27 away from walls, so the nearest reachable point beside the wall at x = 5
  // is 4.73.
  for (const auto& [goal, end] : {Case{{5.2f, 3}, {4.73f, 3}},      // on the wall
                                  {{-30, 4}, {0.27f, 4}},           // far outside
                                  {{10.5f, 2}, {10.5f, 3.27f}}}) {  // in the closed cell
    const auto way = surface.FindPath({2, 1}, goal);
    EXPECT_LT(Distance(way.back(), end), 0.1) << way.back().x << " " << way.back().y;
  }
  EXPECT_EQ(surface.FindPath({-3, 4}, {2, 4}).size(), 3u);  // in from outside, then on
}

TEST_F(WalkTest, WalkersArriveWaitAndMayBeCarried) {
  for (const float acceleration : {0.0f, 8.0f}) {
    Walker walker;
    walker.speed = 4;
    walker.acceleration = acceleration;
    Vec2 place{2, 1};
    const auto walk = [&](int frames) {
      for (; frames > 0; --frames) place = walker.Step(surface, place, 1 / 60.0f);
    };
    walker.GoTo({7.5f, 1});
    walk(30);
    EXPECT_GT(walker.Velocity().y, 2);
    walker.stopped = true;
    const Vec2 halt = place;
    walk(30);
    EXPECT_EQ(place, halt);
    EXPECT_EQ(walker.Velocity(), Vec2{});
    walker.stopped = false;
    // Changed from outside, so the walker must find a new way from here and not jump back to the
    // old one.
    place = {7.5f, 7};  // carried to the other side
    walk(1);
    EXPECT_LT(Distance(place, {7.5f, 7}), 0.1);
    walk(150);
    EXPECT_LT(Distance(place, {7.5f, 1}), 0.01);
    EXPECT_FALSE(walker.IsOnItsWay());
    place = {2, 1};  // carried after it had arrived
    walk(30);
    EXPECT_EQ(place, (Vec2{2, 1}));
    walker.GoTo({7.5f, 1});
    walk(10);
    // Baked anew in mid-walk: the old way around the wall has to be dropped, leaving the goal as
    // the only point.
    surface.Bake({room, {}});  // the wall is gone
    walk(1);
    EXPECT_EQ(walker.Way().size(), 1u);
    // Puts the dividing wall back for the round with the other acceleration.
    surface.Bake({room, {Rectangle(5, 0, 6, 6)}});
  }
}

TEST(WalkSurfaceTest, NothingWalkableIsNoHarm) {
  // No outline at all, a room of a single point, and a room wholly covered by an obstacle.
  for (const SurfaceOutlines& outlines :
       {SurfaceOutlines{}, {{{{1, 1}}}, {}}, {{Rectangle(0, 0, 1, 1)}, {Rectangle(-1, -1, 2, 2)}}}) {
    WalkSurface surface;
    EXPECT_FALSE(surface.Bake(outlines));
    EXPECT_TRUE(surface.FindPath({}, {1, 1}).empty());
    Walker walker;
    walker.GoTo({1, 1});
    EXPECT_EQ(walker.Step(surface, {3, 3}, 1), (Vec2{3, 3}));
  }
}

}  // namespace
}  // namespace engine
