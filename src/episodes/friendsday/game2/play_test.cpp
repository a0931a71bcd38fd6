#include "play_test.h"

#include "engine/screen/figure_actor.h"
#include "minigame/kit/memory_cards.h"

namespace friendsday::game2 {
namespace {
using namespace minigame;

class FriendsDayGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/friendsday/game2/scene");
    WaitForLine("river-task");
  }
  void Cross() {
    for (const char* stone : {"1", "2", "3", "4"}) {
      Tap(std::string("game/river/stone-") + stone);
      Wait(1.2f);
      if (*stone == '2') Picture("jumps");
    }
  }
};

TEST_F(FriendsDayGame2Test, StonesLeadToFriendsOnCards) {
  Begin();
  Picture("river");
  Tap("game/river/stone-3");
  Wait(0.3f);
  Picture("wrong");
  Cross();
  WaitForLine("across");
  Wait(0.8f);
  EXPECT_EQ(Get<Actor>("game/pexo").Playing(1)->name, "walk");
  WaitForLine("house", 5.6f);
  WaitForLine("cards");
  Wait(0.5f);
  Picture("cards");
  Wait(6);
  const auto turn = [&](int one, int other) {
    Tap("house/board/card-" + std::to_string(one));
    Tap("house/board/card-" + std::to_string(other));
    Wait(2.2f);
  };
  turn(1, 3);
  EXPECT_FALSE(Get<Card>("house/board/card-1").isFaceUp);
  turn(1, 2);
  EXPECT_TRUE(Get<Card>("house/board/card-1").isFound);
  Picture("pair");
  turn(3, 4);
  EXPECT_EQ(finished, 0);
  turn(5, 6);
  Wait(3);
  Picture("found");
  WaitUntil([&] { return finished == 1; });
}

TEST_F(FriendsDayGame2Test, CanBeLeftInTheMiddleOfAJump) {
  Speak("de", "friendsday", 2);
  Begin();
  Tap("game/river/stone-1");
  Wait(0.5f);
}  // and the child leaves in the middle of a jump

}  // namespace
}  // namespace friendsday::game2
