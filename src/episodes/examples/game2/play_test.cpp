/*
 * Wins the vegetable game after one wrong drop, with a look at the hint on the way.
 */
#include "play_test.h"

namespace minigame {
namespace {

class ExamplesGame2 : public PlayTest {};

TEST_F(ExamplesGame2, IsWonWithOneWrongDropOnTheWay) {
  Open("episodes/examples/game2/scene");
  Wait(0.5f);
  Picture("start");
  Drag("items/carrot", "crates/tomato");
  Wait(2);
  // Nothing is touched for this long, so that the hint has time to appear.
  Wait(9);
  Picture("hint");
  for (const char* name : {"carrot", "tomato", "broccoli"}) {
    Drag(std::string("items/") + name, std::string("crates/") + name);
    Wait(0.2f);
  }
  // The corn still lies outside its crate, so the game must not be over.
  EXPECT_EQ(finished, 0);
  Drag("items/ear-of-corn", "crates/ear-of-corn");
  Wait(1.5f);
  Picture("won");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken.size(), 2u);
}

}  // namespace
}  // namespace minigame
