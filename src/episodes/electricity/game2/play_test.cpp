#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace electricity::game2 {
namespace {
using namespace minigame;

class ElectricityGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/electricity/game2/scene");
    WaitUntil([&] { return Object("bin-shelf").Position().y > -6; });
    Wait(1);
  }
  std::string Lamps() {
    std::string lamps;
    for (int i = 1; i <= 8; ++i) lamps += Get<Sprite>("light-" + std::to_string(i)).Alpha() > 0.5f ? '*' : '.';
    return lamps;
  }
  void ThrowAway(const std::string& factory, Spot where) {
    Drag("game/" + factory, where);
    WaitUntil([&] { return !Object("game/" + factory).IsActive(); });
    Wait(1);
  }
  void PutAll(const Names& names) {
    for (const auto& name : names) {
      Drag("game/" + name, "silhouettes/" + name);
      Wait(0.3f);
    }
  }
};

TEST_F(ElectricityGame2Test, SmokeGoesAndTheWindLightsTheLamps) {
  Begin();
  Picture("a-bin");
  const Vec3 home = Object("game/factory-1").Position();
  Drag("game/factory-1", Vec2{-5, 2});
  Wait(2);
  EXPECT_LT(Distance(Object("game/factory-1").Position(), home), 0.01f);
  EXPECT_EQ(Lamps(), "********");
  ThrowAway("factory-3", "bin-shelf/hole");
  EXPECT_EQ(Lamps(), "...*****");
  Picture("b-one-gone");
  ThrowAway("factory-1", Object("bin-shelf/bin/front").Position().XY() + Vec2{-1.4f, -1});
  EXPECT_EQ(Lamps(), ".....***");
  ThrowAway("factory-2", "bin-shelf/bin");
  EXPECT_EQ(Lamps(), "........");

  WaitForLine("taskTwo");
  Wait(1);
  Picture("c-batteries");
  WaitForHint(5);  // it counts since the bin began to leave
  const int finger = Press("game/battery-tall");
  WaitForHint(9);  // also for who holds a thing still
  Lift(finger);
  const Vec3 place = Object("game/battery-tall").Position();
  Drag("game/battery-tall", "silhouettes/battery-round");  // not its own
  Wait(2);
  EXPECT_LT(Distance(Object("game/battery-tall").Position(), place), 0.01f);
  PutAll({"battery-tall", "battery-block", "battery-round"});
  EXPECT_EQ(Lamps(), "***.....");

  WaitForLine("taskThree");
  Wait(1);
  Picture("d-turbines");
  PutAll({"turbine-cross"});
  Drag("game/turbine-ring", Object("silhouettes/turbine-ring").Position().XY() - Vec2{1, 0});
  Wait(0.3f);
  PutAll({"turbine-leaves"});
  EXPECT_EQ(Lamps(), "******..");
  WaitForHint(10);
  PutAll({"turbine-three"});
  EXPECT_EQ(Lamps(), "********");
  Wait(3);
  Picture("e-end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken,
            (Names{"introMain", "taskMain", "taskOne", "outroOne", "taskTwo", "outroTwo", "taskThree", "outroThree"}));
}

TEST_F(ElectricityGame2Test, AQuickChildLeavesNoLampWithoutPower) {
  Begin();
  for (const char* factory : {"factory-1", "factory-2", "factory-3"})
    Drag("game/" + std::string(factory), "bin-shelf/bin", 0.3f);
  WaitForLine("outroOne");
  Wait(0.5f);
  EXPECT_EQ(Lamps(), "........");
}

}  // namespace
}  // namespace electricity::game2
