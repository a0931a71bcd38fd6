#include "play_test.h"

#include "episodes/friendship/game1/game.h"

namespace friendship::game1 {
namespace {
using namespace minigame;

class FriendshipBuildingTest : public PlayTest {
 protected:
  void Begin() { Open("episodes/friendship/game1/scene"); }
  bool TouchIsOn() { return Get<FriendshipGame1>("game").isOpen; }
  void WaitForTask(const std::string& line) {
    WaitUntil([&] { return spoken.size() > 0 && spoken.back() == line && TouchIsOn(); });
  }
  float Height(const std::string& shutter) { return Object(shutter).LocalPosition().y; }
};

TEST_F(FriendshipBuildingTest, EveryFloorIsHelpedOnTheWayToTheRoof) {
  Begin();
  WaitForTask("flowers");
  Wait(0.5f);
  Picture("flowers");
  WaitForHint(9);
  Tap("house/1/rig-pot");
  Wait(1.5f);
  Picture("watering");
  EXPECT_FALSE(TouchIsOn());
  Wait(1.5f);
  Picture("blooming");
  Wait(7);
  Picture("lift");

  WaitForTask("shutter-up");
  const float closed = Height("house/2/shutter");
  Picture("dark");
  int finger = Press(Vec2{0, -1.3f});  // below its edge
  Move(finger, Vec2{0, -2}, 0.5f);
  EXPECT_NEAR(Height("house/2/shutter"), closed, 0.1f) << "it is down already";
  Move(finger, Vec2{0, 0.3f}, 0.5f);
  Lift(finger);
  Wait(2);
  finger = Press(Vec2{0, 0.3f});
  Wait(3);
  const float held = Height("house/2/shutter");
  Move(finger, Vec2{0, -1}, 0.5f);
  EXPECT_LT(Height("house/2/shutter"), held - 0.1f) << "taken again while it ran on, it stays in the hand";
  Move(finger, Vec2{0, 0.3f}, 0.2f);
  Lift(finger);
  WaitForHint(14);
  Picture("hint");
  EXPECT_GT(Height("house/2/shutter"), closed + 0.5f) << "it has stopped on its way";
  finger = Press("shutter-way/low");  // as the hand does
  Move(finger, "shutter-way/high");
  WaitForLine("shutter-up-done", 5);
  Picture("sunny");
  Move(finger, Vec2{0, -2}, 0.2f);
  Lift(finger);

  WaitForLine("bright");
  finger = Press("shutter-way/high");  // while he still speaks
  WaitForTask("shutter-down");
  Picture("bright");
  Move(finger, "shutter-way/low");
  Lift(finger);
  WaitForLine("shutter-down-done", 5);  // it runs on by itself
  EXPECT_LT(Height("house/3/shutter"), -0.2f);
  Picture("asleep");

  WaitForTask("lever");
  Picture("barrier");
  Tap("house/4/lever/knob");
  Tap("house/4/lever/knob");
  Wait(1.5f);
  Picture("open");
  EXPECT_EQ(finished, 0);
  Wait(10.5f);
  Picture("roof");
  WaitUntil([&] { return finished == 1; }, 3);
}

}  // namespace
}  // namespace friendship::game1
