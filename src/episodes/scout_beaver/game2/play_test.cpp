#include "play_test.h"

namespace scout_beaver::game2 {
namespace {
using namespace minigame;

class ScoutBeaverGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/scout_beaver/game2/scene"); }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(0.1f);
  }
  Vec2 Goat() { return Object("way/goat").Position().XY() + Vec2{0, 1.5f}; }
};

TEST_F(ScoutBeaverGame2Test, TheWayIsFreeInTheEnd) {
  Begin();
  WaitFor("logs-task");
  Picture("logs");
  WaitForHint(9);
  Tap("way/wood-1");
  Tap("way/wood-1");
  Wait(0.4f);
  Picture("rolls");
  Tap("way/wood-2");
  WaitFor("goat-task");
  Picture("goat");
  Tap(Goat());
  Wait(3);
  Picture("back");
  EXPECT_EQ(finished, 0);
  Tap(Goat());
  Tap(Goat());
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "logs", "logs-task", "logs-outro", "goat-task", "outro"}));
}

TEST_F(ScoutBeaverGame2Test, FastChildrenHearNoTask) {
  Speak("de", "scout_beaver", 2);
  Begin();
  WaitFor("logs");
  Tap("way/wood-1");
  Tap("way/wood-2");
  WaitFor("goat-task");
  EXPECT_EQ(spoken, (Names{"intro", "logs", "logs-outro", "goat-task"}));
}  // and the child leaves

}  // namespace
}  // namespace scout_beaver::game2
