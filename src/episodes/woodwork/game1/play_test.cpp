#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace woodwork::game1 {
namespace {
using namespace minigame;

class WoodworkGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/woodwork/game1/scene"); }
  void WaitFor(const std::string& tool) {
    WaitForLine(tool);
    Wait(0.6f);
  }
};

TEST_F(WoodworkGame1Test, AllToolsGoIntoTheirBox) {
  Begin();
  WaitFor("red_hammer");
  Picture("hammer");
  const auto& shine = Get<Sprite>("tools/red_hammer/hint");
  WaitUntil([&] { return shine.Alpha() > 0.9f; }, 6);
  Picture("hint");
  const Vec2 home = Object("tools/wrench").Position().XY();
  Drag("tools/wrench", "box");
  Wait(2);
  EXPECT_EQ(Object("tools/wrench").Position().XY(), home);
  for (const char* tool : {"red_hammer", "wrench", "saw_violet", "ruler", "screwdriver_green"}) {
    EXPECT_EQ(finished, 0);
    WaitFor(tool);
    Drag(std::string("tools/") + tool, "box");
    Wait(0.6f);
    Picture(tool);
  }
  WaitForLine("last");
  Wait(7);
  Picture("tidy");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "red_hammer", "first", "wrench", "saw_violet", "third", "ruler",
                           "screwdriver_green", "last"}));
}

TEST_F(WoodworkGame1Test, CanBeLeftWhileAToolJumps) {
  Speak("de", "woodwork", 1);
  Begin();
  WaitFor("red_hammer");
  Drag(Object("tools/red_hammer").Position().XY() + Vec2{0.75f, -0.75f}, "box");  // by the end of its handle
  EXPECT_GT(Object("tools/red_hammer").Position().x, 0);
}  // and the child leaves

}  // namespace
}  // namespace woodwork::game1
