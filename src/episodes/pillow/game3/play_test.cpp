#include "play_test.h"

#include "episodes/pillow/game3/game.h"

namespace pillow::game3 {
namespace {

class PillowGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/pillow/game3/scene"); }
  PillowGame3& game() { return Get<PillowGame3>("game"); }
  void WaitFor(const std::string& round) {
    WaitUntil([&] { return Object("game/" + round).IsActive() && game().isOpen; });
  }
  void Solve(const std::string& round) {
    for (const Piece& item : std::vector(game().pieces)) Drag(item, round + "/slots/" + item->name);
  }
};

TEST_F(PillowGame3Test, TwoFriendsGoToBed) {
  Begin();
  Wait(1);
  Picture("start");
  for (const char* round : {"cookie", "milk", "pyjamas", "pillow", "blanket"}) {
    WaitFor(round);
    Picture(round);
    Solve(round);
    Wait(2.2f);
    Picture(std::string(round) + "-done");
  }
  WaitForLine("outro");
  Wait(1);
  Picture("night");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "cookie", "task", "milk", "pyjamas", "pillow", "blanket", "outro"}));
}

TEST_F(PillowGame3Test, AShapeHasOnePlace) {
  Speak("de", "pillow", 3);
  Begin();
  WaitFor("cookie");
  Wait(4);
  Tap(Vec2{-6, 0});
  WaitForHint(4);  // it counted while they appeared, and counts on
  const Vec2 shown = Object("hint").Position().XY();
  Wait(8);
  EXPECT_LT(Distance(Object("hint").Position().XY(), shown), 0.1f) << "the same one again";
  const std::string star = "cookie/items/star", place = "cookie/slots/star";
  const Vec2 home = Object(star).Position().XY(), target = Object(place).Position().XY();
  const auto before = spoken.size();
  for (int i = 0; i < 3; ++i) {
    Drag(star, i == 2 ? target + Vec2{1.15f, 0} : Object("cookie/slots/moon").Position().XY());  // the last one: nearly
    Wait(3);
    EXPECT_LT(Distance(Object(star).Position().XY(), home), 0.01f);
  }
  ASSERT_EQ(spoken.size(), before + 1);
  EXPECT_EQ(spoken.back(), "task");

  WaitForHint(9);
  Picture("hint");
  const int finger = Press(star);
  Move(finger, target);
  EXPECT_TRUE(game().IsPlaced(Object(star))) << "it needs not be let go";
  Lift(finger);
}

}  // namespace
}  // namespace pillow::game3
