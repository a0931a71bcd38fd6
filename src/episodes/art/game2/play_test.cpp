#include "play_test.h"

#include "episodes/art/game2/art_game2.h"

namespace art::game2 {
namespace {

class ArtGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/art/game2/scene");
    Picture("start");
    WaitUntil([&] { return spoken.size() == 2; });
    Wait(0.5f);
  }
  int PaintLine(float y, float seconds = 0.8f) {
    const int finger = Press(Vec2{-2.2f, y});  // a unit inside of the edge
    Wait(0.2f);                                // the wand comes
    Move(finger, Vec2{5.7f, y}, seconds);
    return finger;
  }
  float Left() { return Get<PaintSurface>("easel/colours").LeftToDo(); }
};

TEST_F(ArtGame2Test, FourFifthsAreEnough) {
  Begin();
  Picture("task");
  for (const float y : {2.4f, 1.4f, 0.4f, -0.6f}) Lift(PaintLine(y));
  Picture("half");
  Wait(9);
  Picture("hint");
  EXPECT_GT(Get<Sprite>("hint/hand").Alpha(), 0) << "the rest is still white";

  Lift(PaintLine(-1.7f, 0.1f));  // the wand arrives after the finger has left
  Wait(0.05f);
  EXPECT_GT(Left(), 0.1f);
  EXPECT_LE(Left(), 0.2f);
  Wait(0.2f);
  Picture("fades-in");
  WaitUntil([&] { return spoken.size() == 3; });
  Picture("finished");
  EXPECT_EQ(Get<Sprite>("easel/finished").Alpha(), 1);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(ArtGame2Test, TheWandIsHeardWhileItPaints) {
  Speak("de", "art", 2);
  Begin();
  const auto& sound = Get<AudioSource>("wand");
  EXPECT_TRUE(sound.muted);
  const int finger = Press(Vec2{0, 0});
  EXPECT_FALSE(sound.muted);
  Lift(finger);
  EXPECT_TRUE(sound.muted);
  Press(Vec2{2, 2});
}  // and the child leaves

}  // namespace
}  // namespace art::game2
