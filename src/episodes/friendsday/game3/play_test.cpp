#include "play_test.h"

namespace friendsday::game3 {
namespace {
using namespace minigame;

class FriendsDayGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/friendsday/game3/scene"); }
  void WaitFor(const std::string& item) {
    WaitUntil([&] { return Object("items/" + item).IsActive(); });
    Wait(0.6f);
  }
};

TEST_F(FriendsDayGame3Test, TheWallIsDecoratedAndTheCakeComes) {
  Begin();
  WaitFor("flower");
  Picture("start");
  Drag("items/flower", "places/heart");
  Wait(3);
  EXPECT_NEAR(Object("items/flower").Position().y, -1.2f, 0.01f);
  WaitForHint(9);
  Picture("hint");
  for (const char* item : {"flower", "heart", "butterfly"}) {
    WaitFor(item);
    EXPECT_EQ(finished, 0);
    Drag(std::string("items/") + item, std::string("places/") + item);
  }
  Wait(1.8f);
  Picture("cake");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "first", "second", "third", "party"}));
}

}  // namespace
}  // namespace friendsday::game3
