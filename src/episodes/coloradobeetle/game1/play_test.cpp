#include "play_test.h"

#include "episodes/coloradobeetle/game1/game.h"

namespace coloradobeetle::game1 {
namespace {

class ColoradoBeetleGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/coloradobeetle/game1/scene");
    WaitUntil([&] { return spoken.size() == 2; });
    Wait(0.5f);
  }
  int PaintLine(float y) {
    const int finger = Press(Vec2{-2.8f, y});
    Wait(0.2f);  // the wand comes
    Move(finger, Vec2{7, y}, 0.8f);
    return finger;
  }
};

TEST_F(ColoradoBeetleGame1Test, TheWholeBeetleIsPainted) {
  Begin();
  Picture("task");
  for (const float y : {2.6f, 1.1f, -0.4f}) Lift(PaintLine(y));
  Picture("half");
  Wait(9);
  Picture("hint");
  EXPECT_GT(Get<Sprite>("hint/hand").Alpha(), 0) << "the rest is still white";
  EXPECT_EQ(spoken.size(), 2u);
  for (const float y : {-1.9f, -3.2f}) Lift(PaintLine(y));
  WaitUntil([&] { return spoken.size() == 3; });
  Picture("finished");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(ColoradoBeetleGame1Test, StarsFlyOnlyOverThePicture) {
  Speak("de", "coloradobeetle", 1);
  Open("episodes/coloradobeetle/game1/scene");
  const auto& sound = Get<AudioSource>("wand");
  const int finger = Press(Vec2{-6, 2});  // before the wand is there
  WaitForLine("task");
  EXPECT_TRUE(sound.muted);
  Move(finger, Vec2{0, 0});
  EXPECT_FALSE(sound.muted);
  EXPECT_TRUE(Get<ParticleSprite>("stars").emitter.IsEmitting());
  Move(finger, Vec2{-6, 2});
  EXPECT_TRUE(sound.muted);
}  // and the child leaves

}  // namespace
}  // namespace coloradobeetle::game1
