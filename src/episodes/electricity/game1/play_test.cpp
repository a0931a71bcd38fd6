#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace electricity::game1 {
namespace {
using namespace minigame;

class ElectricityGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/electricity/game1/scene"); }
  static Vec2 Cell(int row, int column) {
    constexpr float kStep = 0.975f * 1.7f;
    return Vec2{-3.32f, 3.22f} + Vec2{kStep * static_cast<float>(column), -kStep * static_cast<float>(row)};
  }
  void Lay(const std::string& colour, std::vector<std::pair<int, int>> cells, float seconds = 0.3f) {  // for each
    const int finger = Press("game/plug-" + colour);
    for (const auto& [row, column] : cells) Move(finger, Cell(row, column), seconds);
    Lift(finger);
  }
  bool IsAt(const std::string& colour, int row, int column) {
    return Distance(Object("game/plug-" + colour).Position().XY(), Cell(row, column)) < 0.01f;
  }
};

TEST_F(ElectricityGame1Test, FourCablesBringFourLamps) {
  Begin();
  Picture("start");
  Lay("violet", {{1, 3}});  // not its way
  EXPECT_TRUE(IsAt("violet", 0, 3));
  Lay("violet", {{0, 2}, {0, 1}, {1, 1}, {0, 1}, {0, 2}});  // there, and back again
  EXPECT_TRUE(IsAt("violet", 0, 2));
  EXPECT_NEAR(std::abs(Object("game/plug-violet").Angle()), 180, 0.1f);  // away from its cable
  WaitForLine("task");
  WaitForHint(9);
  Picture("hint");
  const auto& hand = Get<Sprite>("hint/hand");
  WaitUntil([&] { return !hand.IsOn(); }, 6);
  Wait(5);
  EXPECT_FALSE(hand.IsOn()) << "it leaves the child time";
  const int resting = Press("game/plug-violet");
  for (const int row : {0, 1, 2}) Move(resting, Cell(row, 1), 0.3f);
  Wait(9);
  EXPECT_FALSE(hand.IsOn()) << "the finger is still there";
  Lift(resting);
  Lay("yellow", {{3, 1}, {3, 0}, {2, 0}, {1, 0}, {0, 0}});
  Lay("green", {{2, 4}, {2, 3}, {2, 2}, {1, 2}});
  Wait(1);
  Picture("three");
  EXPECT_EQ(Get<Sprite>("lamps/green/on").Alpha(), 1);
  EXPECT_EQ(finished, 0);
  Lay("pink", {{4, 0}}, 0.01f);  // from one frame to the next
  Wait(1.2f);
  Picture("four");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

}  // namespace
}  // namespace electricity::game1
