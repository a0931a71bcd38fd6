/*
 * Wins the shapes game after one wrong drop, and checks that the scene can be begun again halfway.
 */
#include "play_test.h"

namespace minigame {
namespace {

class ExamplesGame1 : public PlayTest {};

TEST_F(ExamplesGame1, IsWonWithOneWrongDropOnTheWay) {
  Open("episodes/examples/game1/scene");
  Picture("start");
  Wait(1);
  Drag("items/square", "board/triangle");
  Wait(0.1f);
  Picture("wrong");
  Wait(2);
  Drag("items/square", "board/square");
  Drag("items/triangle", "board/triangle");
  // The circle's slot is still empty, so IsWin must say no.
  EXPECT_EQ(finished, 0);
  Drag("items/circle", "board/circle");
  Wait(1.5f);
  Picture("won");
  WaitUntil([&] { return finished == 1; });
  // The intro and the hooray; being sad is an animation without a line.
  EXPECT_EQ(spoken.size(), 2u);
}

TEST_F(ExamplesGame1, BeginsAnew) {
  Open("episodes/examples/game1/scene");
  Wait(1);
  Drag("items/circle", "board/circle");
  Tap("canvas/again");
  Wait(2);
  // One start from opening the scene and one from the button.
  EXPECT_EQ(started, 2);
  EXPECT_LT(Object("items/circle").Position().y, 0);
}

}  // namespace
}  // namespace minigame
