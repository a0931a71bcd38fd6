#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "episodes/night/game1/game.h"

namespace night::game1 {
namespace {

class NightGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/night/game1/scene"); }
  ZumelGame1Controller& game() { return Get<ZumelGame1Controller>("game"); }
  // The finger stays down at the end of the road until he is there.
  void Lead(const std::string& path) {
    WaitUntil([&] { return game().isOpen && Object("paths/" + path).IsActive(); });
    Wait(1);
    Picture("path-" + path);
    const int finger = Press("paths/" + path + "/finish");
    WaitUntil([&] { return !game().isOpen; }, 15);
    Lift(finger);
  }
};

TEST_F(NightGame1Test, ZumelFindsTheKey) {
  Begin();
  Wait(0.5f);
  Picture("house");
  Wait(1);
  Picture("leaves");
  for (const char* path : {"1", "2", "3"}) {
    Lead(path);
    Wait(2);
    Picture("after-" + std::string(path));
  }
  EXPECT_EQ(finished, 0);
  WaitForLine("good-night");
  Wait(1);
  Picture("key");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"lost-key", "lead-him", "first-gate", "second-path", "second-gate", "third-path",
                           "there-it-is", "good-night"}));
}

TEST_F(NightGame1Test, HeStopsWhenTheFingerIsLiftedAndAnIdleChildIsShownTheWay) {
  Begin();
  WaitUntil([&] { return spoken.size() == 1; });
  const Vec2 start = Object("zumel").Position().XY();
  Tap("paths/1/finish");  // while nobody may walk yet
  WaitUntil([&] { return game().isOpen; });
  EXPECT_EQ(Object("zumel").Position().XY(), start);

  const int finger = Press("paths/1/finish");
  Wait(0.7f);
  Lift(finger);
  Wait(0.1f);
  const Vec2 there = Object("zumel").Position().XY();
  EXPECT_GT(Distance(there, start), 0.5f);
  Wait(1);
  EXPECT_EQ(Object("zumel").Position().XY(), there);

  const int back = Press(start);  // held still behind him
  Wait(2);
  EXPECT_LT(Distance(Object("zumel").Position().XY(), start), 0.1f);
  Lift(back);

  const int resting = Press("zumel");
  Wait(13);
  EXPECT_FALSE(Get<Sprite>("hint/hand").IsOn());
  Lift(resting);
  WaitForHint(30);
  Wait(2);
  Picture("hint");
}

}  // namespace
}  // namespace night::game1
