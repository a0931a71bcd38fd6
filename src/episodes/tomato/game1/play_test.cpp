#include "play_test.h"

namespace tomato::game1 {
namespace {
using namespace minigame;

class TomatoGame1Test : public PlayTest {};

TEST_F(TomatoGame1Test, ThreeBedsFillThreeBoxes) {
  Open("episodes/tomato/game1/scene");
  WaitUntil([&] { return Object("truck").Position().x > -1; });
  Picture("a-truck");
  WaitForLine("round_1_task");
  WaitForHint(12);
  Picture("b-bags");
  const Vec3 home = Object("things/bags/bag-1").Position();
  Drag("things/bags/bag-1", Vec2{-5.5f, 3.5f});
  Wait(1.5f);
  EXPECT_LT(Distance(Object("things/bags/bag-1").Position(), home), 0.01f);
  const Vec3 below = {0, -0.45f, 0};                               // the middle, but still on the bed
  Drag("things/bags/bag-1", Object("beds/2").Position() + below);  // any bag, any bed
  Drag("things/bags/bag-2", "beds/1");
  Wait(1);
  Picture("c-seeds");
  Drag("things/bags/bag-3", "beds/3");

  WaitForLine("round_2_task");
  Wait(1.5f);
  for (const char* number : {"1", "2", "3"}) {
    Drag(std::string("things/cans/can-") + number, Object(std::string("beds/") + number).Position() + below);
    Wait(0.3f);
  }
  Picture("d-water");
  WaitForLine("round_3_task");
  Picture("e-ripe");
  Drag(Object("beds/3/rig").Position() + Vec3{0, 1.2f, 0}, Vec2{-5.5f, 3.5f});  // not lifted on the plant
  for (const char* number : {"3", "1", "2"}) {
    EXPECT_EQ(Object(std::string("beds/") + number + "/rig").Scale().x, 1);
    Tap(Object(std::string("beds/") + number + "/rig").Position() + Vec3{0, 1.2f, 0});  // where the hand would
    Wait(0.5f);
  }
  Picture("f-boxes");
  WaitUntil([&] { return Object("truck").Position().x < -3; });
  WaitUntil([&] { return Object("truck").Position().x > 1; }, 20);
  Picture("g-collects");
  EXPECT_TRUE(Object("truck/cargo-box/fruit").IsActive());
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return Object("coin").IsActive(); });
  Wait(1.5f);
  Picture("h-coin");
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace tomato::game1
