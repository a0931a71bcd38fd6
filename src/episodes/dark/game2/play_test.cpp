#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace dark::game2 {
namespace {
using namespace minigame;

class DarkGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/dark/game2/scene");
    WaitForLine("task");
    Wait(1);
  }
  void Windows(const std::string& house, int count) {
    for (int i = 1; i <= count; ++i) Tap("town/" + house + "/" + std::to_string(i) + "/window-" + house);
  }
};

TEST_F(DarkGame2Test, TheStarsComeOutWhenTheTownSleeps) {
  Begin();
  Picture("evening");
  WaitForHint(9);
  const float bright = Get<Sprite>("town/ground").colour.r;
  Tap("town/fountain");
  Wait(5);
  Tap("town/fountain");  // it is off already
  WaitForHint(4);
  Tap("town/car");
  Tap("town/lamp-1/light_on");
  EXPECT_FALSE(Object("town/lamp-1/light_on").IsActive()) << "the lamp, not the window behind it";
  Tap("town/lamp-3/light_on");  // any lamp puts out all of them, once
  Windows("left", 4);
  Windows("centr", 6);
  Wait(1);
  Picture("late");
  EXPECT_LT(Get<Sprite>("town/ground").colour.r, bright - 0.5f);
  Windows("right", 4);
  Wait(1);
  EXPECT_NE(spoken.back(), "quiet") << "one window is still lit";
  Tap("town/right/5/window-right");
  WaitForLine("outro");
  Wait(1.5f);
  Picture("stars");
  WaitUntil([&] { return finished == 1; }, 3);
}

}  // namespace
}  // namespace dark::game2
