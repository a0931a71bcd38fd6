#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace safety::game2 {
namespace {
using namespace minigame;

class SafetyGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/safety/game2/scene");
    WaitForLine("task-1");
    Wait(0.3f);
  }
  float Bandaged(const std::string& piece) { return Get<Sprite>("hand/bandage/" + piece).Alpha(); }
};

TEST_F(SafetyGame2Test, ASoreHandIsCooledAndBandaged) {
  Begin();
  Picture("taps");
  Tap("game/background/part-1/hot");
  Wait(0.6f);
  WaitForHint(15);
  Tap("game/background/part-1/cold");
  Tap("game/background/part-1/cold");
  WaitForLine("cool");
  Wait(1);
  Picture("water");

  WaitForLine("task-2");
  Wait(1.2f);
  Picture("kit");
  const std::string things = "game/part-2/things/";
  const Vec2 home = Object(things + "soap").Position().XY();
  Drag(things + "soap", "hand");
  Wait(2);
  EXPECT_EQ(Object(things + "soap").Position().XY(), home);

  const int finger = Press(things + "bandage");
  Move(finger, "hand");
  Wait(3);
  EXPECT_EQ(Bandaged("1"), 1);
  EXPECT_NEAR(Bandaged("2"), 0.3f, 0.01f) << "a finger that rests winds nothing";
  Move(finger, Object("hand").Position().XY() + Vec2{0.5f, 0});
  Move(finger, "hand", 0.2f);
  Wait(0.4f);
  EXPECT_EQ(Bandaged("2"), 1);
  EXPECT_NEAR(Bandaged("3"), 0.3f, 0.01f) << "not so fast";
  Picture("half");
  Lift(finger);
  Wait(2);
  Drag(things + "bandage", "hand");
  EXPECT_LT(Distance(Object(things + "bandage").Position(), Object("hand").Position()), 1.7f)
      << "it rests for a moment";
  Wait(0.5f);
  EXPECT_EQ(Bandaged("4"), 1);
  EXPECT_EQ(spoken.back(), "task-2") << "the bandage flies home first";
  WaitForLine("outro");
  Picture("done");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task-1", "too-hot", "cool", "task-2", "outro"}));
}

}  // namespace
}  // namespace safety::game2
