#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace tomato::game2 {
namespace {
using namespace minigame;

class TomatoGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/tomato/game2/scene");
    WaitForLine("round_1_task");
  }
  void Drive(int finger, const Names& points, float seconds = 0.25f) {
    for (const auto& point : points) Move(finger, "points/" + point, seconds);
  }
  Vec2 Marker() { return Object("marker").Position().XY(); }
  int Trail() {  // pieces, without the one under the start
    int count = -1;
    for (const auto& root : world.Roots()) count += root->name == "rect";
    return count;
  }
};

TEST_F(TomatoGame2Test, TheTruckFindsItsWayToZaf) {
  Begin();
  Picture("a-start");
  const int finger = Press("marker");
  Drive(finger, {"1", "3", "4", "5"});
  EXPECT_EQ(Trail(), 5);
  Drive(finger, {"4", "3"}, 0.05f);  // back, and quickly
  Wait(0.5f);
  EXPECT_EQ(Trail(), 3);
  Lift(finger);
  WaitUntil([&] { return Exists("hint-arrows"); }, 4);
  Wait(2.5f);
  Picture("b-arrows");

  const int other = Press("marker");
  Drive(other, {"4", "5", "17", "18", "21", "22", "23", "24", "27", "29", "30", "31"}, 0.05f);
  EXPECT_FALSE(Exists("hint-arrows"));
  Wait(0.1f);
  EXPECT_EQ(Trail(), 15);
  Drive(other, {"39", "40", "42"});
  Picture("c-way");
  Drive(other, {"43", "final"});
  Lift(other);
  WaitForLine("outro", 10);
  Wait(0.7f);
  Picture("d-friends");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
}

TEST_F(TomatoGame2Test, ArrowsLeadOutOfADeadEnd) {
  Begin();
  const int finger = Press("marker");
  Drive(finger, {"2", "6"});
  Lift(finger);
  WaitUntil([&] { return Exists("hint-arrows") && Object("hint-arrows").ChildCount() == 2 + 20; }, 6);
  Wait(0.5f);
  Picture("e-back");
  const auto arrows = Object("hint-arrows").Children();
  EXPECT_EQ(arrows[1]->Angle(), 90);                                                  // up, and back to the start
  EXPECT_GT(arrows[2]->Get<Sprite>()->colour.g, arrows[3]->Get<Sprite>()->colour.g);  // pale until there
}

TEST_F(TomatoGame2Test, HedgesHoldTheTruck) {
  Speak("de", "tomato", 2);
  Begin();
  const int finger = Press("marker");
  Move(finger, Vec2{-9, 2.6f});  // out of the garden
  EXPECT_LT(Distance(Marker(), Object("points/start").Position().XY()), 0.27f);
  Move(finger, Vec2{9, -5});
  Lift(finger);  // far away from the truck: it is free all the same
  WaitUntil([&] { return Exists("hint-arrows"); }, 4);
}  // and the child leaves while the arrows come

}  // namespace
}  // namespace tomato::game2
