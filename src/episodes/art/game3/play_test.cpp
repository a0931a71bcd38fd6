#include "play_test.h"

#include "episodes/art/game3/drawing_art.h"

namespace art::game3 {
namespace {

class ArtGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/art/game3/scene");
    Picture("start");
    Drag(Vec2{-2, 0}, Vec2{5, 0});  // too early: Tulma is still speaking
    WaitUntil([&] { return spoken.size() == 2; });
    Wait(0.5f);
    EXPECT_EQ(Left(), 1);
  }
  float Left() { return Get<PaintSurface>("easel/page/colours").LeftToDo(); }
  Vec2 Wand() { return Object("wand").Position().XY(); }
};

TEST_F(ArtGame3Test, TheWandBringsTheColoursBack) {
  Begin();
  Picture("task");
  Wait(9);
  Picture("hint");
  EXPECT_GT(Get<Sprite>("hint/hand").Alpha(), 0) << "nobody has done anything";

  const int finger = Press(Vec2{-2.2f, 2.5f});  // and stays a unit inside of the edge
  for (float y = 2.5f; y > -2.8f; y -= 1.1f) {
    Move(finger, Vec2{5.7f, y}, 0.6f);
    Move(finger, Vec2{-2.2f, y - 0.55f}, 0.6f);
    if (y > 0 && y < 0.5f) Picture("paints");
  }
  EXPECT_LE(Left(), 0.1f);
  Wait(2);
  EXPECT_EQ(spoken.size(), 2u) << "the picture is done when the finger lets go";
  Lift(finger);
  Wait(0.2f);
  Picture("fades-in");
  Drag(Vec2{-2, 0}, Vec2{5, 0});
  WaitUntil([&] { return spoken.size() == 3; });
  Picture("finished");
  EXPECT_FALSE(Exists("easel/page"));
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(ArtGame3Test, OnlyTheLastFingerPaints) {
  Speak("de", "art", 3);
  Begin();
  const int first = Press(Vec2{-2, 2});
  Wait(0.3f);
  EXPECT_LT(Distance(Wand(), {-2, 2}), 0.01f);
  EXPECT_GT(Left(), 0.94f) << "a dot, and no line on the way there";

  const int second = Press(Vec2{5, 2});
  Wait(0.3f);
  Move({{first, Vec2{-2, -3}}, {second, Vec2{5, -3}}});
  Wait(0.1f);
  EXPECT_LT(Distance(Wand(), {5, -3}), 0.01f);
  EXPECT_GT(Left(), 0.75f);
  EXPECT_TRUE(Get<ParticleSprite>("stars").emitter.IsEmitting());
  Lift(first);
  EXPECT_TRUE(Get<ParticleSprite>("stars").emitter.IsEmitting());
}  // and the child leaves with a finger on the picture

}  // namespace
}  // namespace art::game3
