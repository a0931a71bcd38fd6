#include "play_test.h"

namespace woodwork::game2 {
namespace {
using namespace minigame;

class WoodworkGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/woodwork/game2/scene"); }
  void WaitFor(const std::string& part) {
    WaitUntil([&] { return Object("parts/" + part + "-3").IsActive(); });
    Wait(0.7f);
  }
};

TEST_F(WoodworkGame2Test, AHouseIsBuiltFromTheWallsToTheDoor) {
  Begin();
  WaitFor("wall");
  Picture("wall");
  const Vec2 home = Object("parts/wall-2").Position().XY();
  Drag("parts/wall-2", "house/wall-1");
  Wait(2);
  EXPECT_EQ(Object("parts/wall-2").Position().XY(), home);
  WaitForHint(9);
  Picture("hint");
  for (const std::string part : {"wall", "head", "roof", "door"}) {
    EXPECT_EQ(finished, 0);
    WaitFor(part);
    Drag("parts/" + part + "-1", "house/" + part + "-1");
    Wait(1);
    Picture(part + "-stands");
  }
  WaitForLine("outro");
  Wait(1);
  Picture("built");
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace woodwork::game2
