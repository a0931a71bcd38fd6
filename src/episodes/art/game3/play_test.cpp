#include "minigame/play_test.h"

#include "episodes/art/game3/drawing_art.h"

namespace art::game3 {
namespace {

class ArtGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/art/game3/scene");
    Picture("start");
    WaitUntil([&] { return !spoken.empty() && spoken.back() == "task"; });
  }
  float Left() { return Get<PaintSurface>("easel/page/colours").LeftToDo(); }
};

TEST_F(ArtGame3Test, APictureGetsItsColours) {
  Open("episodes/art/game3/scene");
  Drag(Vec2{-2, 0}, Vec2{5, 0});  // too early: Tulma is still speaking
  WaitUntil([&] { return spoken.back() == "task"; });
  EXPECT_EQ(Left(), 1);
  Picture("task");
  Wait(9);
  Picture("hint");
  EXPECT_GT(Get<Sprite>("hint/hand").Alpha(), 0) << "nobody has done anything";

  int finger = Press(Vec2{-3, 3.2f});
  for (float y = 3.2f; y > -3.8f; y -= 1.1f) {
    Move(finger, Vec2{6.5f, y}, 0.6f);
    if (y == 3.2f) Picture("begins");
    Move(finger, Vec2{-3, y - 0.55f}, 0.6f);
    if (y > 0.8f && y < 1.2f) Picture("paints");
  }
  EXPECT_LT(Left(), 0.1f);
  Wait(2);
  EXPECT_EQ(spoken.size(), 2u) << "it ends when the finger lets go";
  Lift(finger);
  Wait(0.2f);
  Picture("fades-in");
  WaitUntil([&] { return spoken.back() == "outro"; });
  Picture("finished");
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace art::game3
