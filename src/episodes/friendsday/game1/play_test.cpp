#include "play_test.h"

namespace friendsday::game1 {
namespace {
using namespace minigame;

class FriendsDayGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/friendsday/game1/scene"); }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(0.5f);
  }
};

TEST_F(FriendsDayGame1Test, FourThingsAreFound) {
  Begin();
  Tap("things/balloon");  // nobody has asked yet
  WaitFor("balloon");
  Picture("start");
  Tap("things/teddy");
  WaitForHint(9);
  Picture("hint");
  for (const char* thing : {"balloon", "cake", "gift", "popper"}) {
    EXPECT_EQ(finished, 0);
    WaitFor(thing);
    if (std::string(thing) == "gift") {  // the sample counts, too
      Picture("sample");
      Tap("frame");
      continue;
    }
    Tap(std::string("things/") + thing);
    Tap(std::string("things/") + thing);
  }
  WaitUntil([&] { return finished == 1; });
  Wait(0.5f);
  Picture("found");
  EXPECT_EQ(spoken.size(), 9u);
}

}  // namespace
}  // namespace friendsday::game1
