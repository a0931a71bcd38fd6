/*
 * Puts a walker, a ground and a wall into a small world, steps time by hand and checks where the
 * walker ends up. The fixture builds all three before each walking test, which then gives a goal
 * with GoTo and runs the world until it should be reached. The last test leaves walking aside and
 * checks how a path follows its object.
 */
#include "engine/physics/walking.h"

#include <gtest/gtest.h>

#include "engine/physics/colliders.h"
#include "engine/scene/path_shape.h"
#include "engine/scene/tweens.h"

namespace engine {
namespace {

// A meadow of 10 x 6 units with a wall from its lower edge to 1 unit below the upper one.
class WalkingTest : public testing::Test {
 protected:
  WalkingTest() {
    ground.Object().Add<BoxCollider>().SetSize({10, 6});
    wall.SetPosition(Vec2{0, -1});
    wall.Add<BoxCollider>().SetSize({1, 5});
    wall.Add<Wall>();
    agent.Object().SetPosition(Vec2{-3, -2});
    agent.speed = 4;
  }
  void Run(double seconds) {
    for (int i = 0; i < seconds * 60; ++i) world.Step();
  }
  Vec2 Place() const { return agent.Object().Position().XY(); }
  // Declared first, because members are built in this order and MakeObject needs a world for its
  // objects.
  World world;
  WalkGround& ground = MakeObject("meadow").Add<WalkGround>();
  SceneObject& wall = MakeObject("wall");
  WalkAgent& agent = MakeObject("pexo").Add<WalkAgent>();
};

TEST_F(WalkingTest, WalkersGoAroundActiveWallsOnly) {
  EXPECT_GT(agent.FindWay({3, -2}).size(), 3u);
  agent.GoTo({3, -2});
  float highest = -3;
  // At 60 steps a second these are 3.3 seconds, enough for 13 units at speed 4; the way over the
  // wall's top is about 10.
  for (int i = 0; i < 200; ++i) {
    world.Step();
    highest = std::max(highest, Place().y);
  }
  EXPECT_LT(Distance(Place(), {3, -2}), 0.05f);
  EXPECT_GT(highest, 1.5f);
  EXPECT_EQ(agent.Velocity(), Vec2());

  wall.SetActive(false);
  EXPECT_TRUE(ground.Bake());
  EXPECT_EQ(agent.FindWay({-3, -2}).size(), 2u);
}

TEST_F(WalkingTest, TweensCarryWalkersAndHandsStopThem) {
  agent.GoTo({20, -2});  // off the ground: as near as it can
  Run(0.2);
  // Without speed the goal is kept but not followed, so the tween alone moves the walker. Given
  // speed again, it walks on from x = 2.
  agent.speed = 0;
  MoveTo(agent.Object(), Vec2{2, -2}, 0.3f);
  Run(0.5);
  EXPECT_EQ(Place(), Vec2(2, -2)) << "it does not snap back";
  agent.speed = 4;
  Run(1);
  EXPECT_NEAR(Place().x, 4.75f, 0.1f);

  agent.GoTo({2, 2});
  Run(0.1);
  agent.SetOn(false);
  const Vec2 here = Place();
  agent.SetOn(true);
  Run(0.5);
  EXPECT_EQ(Place(), here) << "switched off it forgets where it wanted to go";
  // No expectation follows: asking for a way when the ground is gone must simply do no harm.
  Destroy(ground.Object());
  agent.GoTo({2, 2});
  Run(0.1);
}

TEST_F(WalkingTest, PathsLieWhereTheirObjectIs) {
  SceneObject& road = MakeObject("road");
  auto& path = road.Add<PathShape>();
  path.points = {{0, 0}, {2, 0}};
  road.SetPosition(Vec2{1, 1});
  EXPECT_EQ(path.Local().Vertex(0), Vec2(0, 0));
  EXPECT_EQ(path.InWorld().Vertex(0), Vec2(1, 1));
  road.SetAngle(90);
  // The local end {2, 0} turns by 90 degrees to {0, 2}, then moves by {1, 1}.
  EXPECT_LT(Distance(path.InWorld().PointAtTime(1), {1, 3}), 1e-3f);
  EXPECT_NEAR(path.InWorld().ClosestTime({5, 2}), 0.5f, 0.03f);
}

}  // namespace
}  // namespace engine
