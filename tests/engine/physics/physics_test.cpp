/*
 * These tests use Physics directly, without a scene: bodies and colliders are known by plain ids.
 * A caller describes bodies, gives them colliders and places, and calls Step, which returns the
 * touches and moves of that step. Places belong to the caller, so a test that follows a body for
 * long writes each move back through Place, as one of them does. Times and distances in the
 * expectations rest on steps of a sixtieth of a second.
 */
#include "engine/physics/physics.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

using Ids = std::vector<Physics::Id>;

// Uses one id for both the body and its only collider, so a test can address either by the same
// number. A later SetBody with that id changes the body's properties and leaves the collider in
// place.
void Put(Physics& physics, Physics::Id id, BodyKind kind, ColliderShape shape, Vec2 at, bool trigger = false) {
  physics.SetBody(id, {.kind = kind});
  physics.SetCollider(id, id, {std::move(shape), trigger});
  physics.Place(id, Affine::Place(at, 0, {1, 1}), 0);
}
void MoveTo(Physics& physics, Physics::Id id, Vec2 at) { physics.Place(id, Affine::Place(at, 0, {1, 1}), 0); }

// The letters b, s and e are picked by the phase's number, so they must stand in the order of the
// enum. "b12 " reads as: collider 1 began to touch 2. The ids are not separated, so this is
// readable for single digits only.
std::string Told(const PhysicsNews& step) {
  std::string all;
  for (const BodyTouch& touch : step.touches)
    all += std::string(1, "bse"[static_cast<int>(touch.phase)]) + std::to_string(touch.collider) +
           std::to_string(touch.other) + " ";
  return all;
}

TEST(Shapes, AnswerForThePlaceTheyAreGiven) {
  const ColliderShape hook = PolygonShape({{0, 0}, {4, 0}, {4, 4}, {3, 4}, {3, 1}, {0, 1}});
  // Turns x into 10 - x: the point at 6.5 is tested where 3.5 was, and the bounds 0 to 4 become 6
  // to 10.
  const Affine mirrored = Affine::Place({10, 0}, 0, {-1, 1});
  EXPECT_TRUE(Contains(hook, {}, {3.5f, 3}));
  EXPECT_FALSE(Contains(hook, {}, {1, 3}));
  EXPECT_TRUE(Contains(hook, mirrored, {6.5f, 3}));
  EXPECT_EQ(BoundsOf(hook, mirrored), (Box{{6, 0}, {10, 4}}));
  EXPECT_EQ(ClosestPoint(hook, {}, {2, 3}), (Vec2{3, 3}));
  // A circle stays a circle under uneven scale and takes the larger factor: its centre goes to {2,
  // 0}, its radius becomes 2, and the nearest point to {2, 5} is {2, 2}.
  EXPECT_EQ(ClosestPoint(CircleShape(1, {1, 0}), Affine::Place({}, 0, {2, 1}), {2, 5}), (Vec2{2, 2}));
  // At scale 0 nothing can be mapped back into the shape, so it contains no point, not even its
  // own origin.
  for (const auto& shape : {hook, CircleShape(1), BoxShape({1, 1})})
    EXPECT_FALSE(Contains(shape, Affine::Place({}, 0, {0, 0}), {}));
}

TEST(PhysicsTest, TellsWhoIsInsideATriggerWhateverMovesThem) {
  struct Case {
    BodyKind area, item;
    bool tells;
  };
  // Only two fixed bodies keep silent about each other; the other pairings tell, whichever side
  // moved. Each touch is told twice, once from either side.
  for (const auto& [area, item, tells] : {Case{BodyKind::Fixed, BodyKind::Moved, true},
                                          {BodyKind::Moved, BodyKind::Moved, true},
                                          {BodyKind::Moved, BodyKind::Fixed, true},
                                          {BodyKind::Fixed, BodyKind::Falling, true},
                                          {BodyKind::Fixed, BodyKind::Fixed, false}}) {
    Physics physics;
    Put(physics, 1, area, BoxShape({2, 2}), {}, true);
    Put(physics, 2, item, CircleShape(0.5f), {5, 0});
    EXPECT_EQ(Told(physics.Step()), "");
    MoveTo(physics, 2, {1, 0});
    EXPECT_EQ(Told(physics.Step()), tells ? "b12 b21 " : "");
    EXPECT_EQ(Told(physics.Step()), tells ? "s12 s21 " : "");
    // The trigger's edge is at 1 and the circle's radius is 0.5, so 1.51 is just clear of it.
    MoveTo(physics, 2, {1.51f, 0});
    EXPECT_EQ(Told(physics.Step()), tells ? "e12 e21 " : "");
  }
}

TEST(PhysicsTest, AColliderThatIsTakenAwayOrPutElsewhereMeanwhileEndsItsTouch) {
  Physics physics;
  Put(physics, 1, BodyKind::Fixed, BoxShape({2, 2}), {}, true);
  Put(physics, 2, BodyKind::Falling, CircleShape(0.5f), {});
  physics.Step();
  physics.RemoveCollider(2);
  // The end is told on the next step, although the collider no longer exists by then.
  EXPECT_EQ(Told(physics.Step()), "e12 e21 ");
  // Placed before the collider returns, so the new collider must start here and not at the old
  // place inside the trigger.
  MoveTo(physics, 2, {5, 0});
  physics.SetCollider(2, 2, {CircleShape(0.5f)});
  EXPECT_EQ(Told(physics.Step()), "");
  MoveTo(physics, 2, {});
  EXPECT_EQ(Told(physics.Step()), "b12 b21 ");
  physics.RemoveBody(2);
  physics.RemoveBody(1);
  // Both sides are gone and the end is still told, exactly once.
  EXPECT_EQ(Told(physics.Step()), "e12 e21 ");
  EXPECT_EQ(Told(physics.Step()), "");
}

TEST(PhysicsTest, SolidThingsTellWhereTheyAreHit) {
  for (const BodyKind kind : {BodyKind::Falling, BodyKind::Moved}) {
    Physics physics;
    Put(physics, 1, BodyKind::Fixed, BoxShape({1, 8}), {});
    Put(physics, 2, kind, BoxShape({1, 1}), {2, 0});
    // The faces are 2 - 0.5 - 0.5 = 1 apart, which takes several steps at speed 6, so the loop
    // below waits for the first step that reports a touch.
    physics.SetVelocity(2, {-6, 0});
    std::vector<BodyTouch> touches;
    while (touches.empty()) touches = physics.Step().touches;
    ASSERT_EQ(touches.size(), 2u);
    EXPECT_EQ(touches[0].phase, BodyTouchPhase::Begin);
    EXPECT_NEAR(touches[0].normal.x, -1, 1e-4);  // to the wall, from the box
    EXPECT_NEAR(touches[1].normal.x, 1, 1e-4);
  }
}

TEST(PhysicsTest, FallsRestsAndIsCarriedOn) {
  Physics physics;
  Put(physics, 1, BodyKind::Moved, BoxShape({10, 1}), {0, -0.5f});
  Put(physics, 2, BodyKind::Falling, CircleShape(0.4f), {0, 3});
  Put(physics, 3, BodyKind::Falling, CircleShape(0.4f), {3, 3});
  // Without gravity and without a push this body never moves, so it must never turn up among the
  // moves.
  physics.SetBody(3, {.kind = BodyKind::Falling, .gravityScale = 0});
  std::map<Physics::Id, Vec2> places;
  // Writes each move back as its owner would. Placing a body where it already is must not wake it,
  // or the ball would never come to rest.
  const auto run = [&](int steps) {
    for (; steps > 0; --steps)
      for (const BodyMove& move : physics.Step().moves) {
        places[move.body] = move.place;
        physics.Place(move.body, Affine::Place(move.place, move.degrees, {1, 1}), move.degrees);
      }
  };
  run(30);
  // Thirty steps are half a second: 9.81 / 2 * 0.25 is about 1.23 of fall, so the ball is near
  // 1.77.
  EXPECT_NEAR(places[2].y, 3 - 9.81 / 2 * 0.25, 0.05);
  run(300);
  EXPECT_NEAR(places[2].y, 0.4, 0.02);
  EXPECT_FALSE(places.contains(3));
  EXPECT_TRUE(physics.Step().moves.empty());  // asleep, although its place was written back each time
  // Taking the floor away has to wake the sleeping ball, otherwise it would hang in the air.
  MoveTo(physics, 1, {0, -5});
  run(30);
  EXPECT_LT(places[2].y, 0);
}

TEST(PhysicsTest, PushesCountByMass) {
  Physics physics;
  Put(physics, 1, BodyKind::Falling, CircleShape(0.4f), {});
  physics.SetBody(1, {.kind = BodyKind::Falling, .mass = 50});
  physics.Push(1, {100, 0});
  // A push is divided by the mass: 100 / 50 = 2.
  EXPECT_NEAR(physics.Velocity(1).x, 2, 1e-4);
  physics.SetBody(1, {.kind = BodyKind::Moved});  // taken in the hand
  EXPECT_EQ(physics.Velocity(1), Vec2{});
}

TEST(PhysicsTest, AMoveIsStoppedByThinWalls) {
  Physics physics;
  Put(physics, 1, BodyKind::Fixed, BoxShape({0.05f, 20}), {});
  Put(physics, 2, BodyKind::Falling, CircleShape(0.3f), {-1.5f, 0});
  physics.SetBody(2, {.kind = BodyKind::Falling, .gravityScale = 0, .friction = 0, .turns = false});
  Vec2 place;
  for (int i = 0; i < 20; ++i) {
    // One step of 2.04 would put the ball beyond the wall, from x -1.5 to about 0.24, so checking
    // only the end of the move would miss it.
    physics.MoveTowards(2, {5, 4}, 2.04f);
    for (const BodyMove& move : physics.Step().moves) place = move.place;
  }
  // The wall's face is at -0.025 and the radius is 0.3, which gives -0.325.
  EXPECT_NEAR(place.x, -0.325, 0.03);
  EXPECT_NEAR(place.y, 4, 0.1);  // slid along
  physics.MoveTowards(2, {-3, 4}, 0.5f);
  EXPECT_NEAR(physics.Step().moves.at(0).place.x, place.x - 0.5, 0.01);
  // MoveTowards holds for one step, which is why the loop above calls it again each time.
  EXPECT_TRUE(physics.Step().moves.empty());
}

// Outlines of pictures are drawn by people: bent, doubled, crossing. Whatever is cut from them must hold.
TEST(PhysicsTest, TakesAnyOutline) {
  std::uint32_t seed = 1;
  // A small generator written out here gives the same outlines on each run: values from -4 to just
  // under 4 in steps of 1/32. The unsigned seed may wrap around.
  const auto random = [&] { return static_cast<float>((seed = seed * 1664525 + 1013904223) >> 8 & 255) / 32 - 4; };
  Physics physics;
  for (Physics::Id id = 0; id < 400; ++id) {
    // From 0 to 13 points, so outlines too small to enclose an area are among them. Every fifth id
    // is also pressed almost flat, with heights within 0.004. There is no expectation; each step
    // just has to get through.
    std::vector<Vec2> points(id % 14);
    for (Vec2& p : points) p = {random(), id % 5 ? random() : 0.001f * random()};
    Put(physics, id, id % 2 ? BodyKind::Moved : BodyKind::Falling, PolygonShape(points), {random(), random()});
    if (id % 50 == 49) {
      physics.Step();
      for (Physics::Id old = id - 49; old <= id; ++old) physics.RemoveBody(old);
    }
  }
}

TEST(PhysicsTest, TheSameStepsGiveTheSameResult) {
  const auto play = [] {
    Physics physics;
    // The fixed bodies have ids from 1000 on, clear of the 0 to 59 used for the falling ones.
    Put(physics, 1000, BodyKind::Fixed, BoxShape({8, 1}), {});
    Put(physics, 1001, BodyKind::Fixed, BoxShape({1, 8}), {-3, 4});
    Put(physics, 1002, BodyKind::Fixed, BoxShape({1, 8}), {3, 4});
    for (int i = 0; i < 60; ++i) {
      // Seven to a row: number 15 is in column 1 of row 2. Each row is shifted by 0.01, so the
      // piles are not perfectly upright and have to tumble.
      const auto x = static_cast<float>(i % 7), y = static_cast<float>(i / 7);
      Put(physics, i, BodyKind::Falling, i % 2 ? CircleShape(0.3f) : BoxShape({0.5f, 0.5f}),
          {x * 0.7f - 2.1f + y * 0.01f, 2 + y});
    }
    std::vector<float> result;
    for (int i = 0; i < 200; ++i)
      for (const BodyMove& move : physics.Step().moves) {
        result.push_back(move.place.x);
        result.push_back(move.place.y);
        // The floor's top is at 0.5, so no centre may sink to it.
        EXPECT_GT(move.place.y, 0.5f);
      }
    return result;
  };
  // Compared exactly, with no tolerance. The lengths must match too, so both runs report the same
  // number of moves.
  EXPECT_EQ(play(), play());
}

}  // namespace
}  // namespace engine
