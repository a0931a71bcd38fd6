#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "episodes/littering/game3/game.h"

namespace littering::game3 {
namespace {

class LitteringGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/littering/game3/scene"); }
  LitteringGame4& Round(const std::string& name) {
    WaitUntil([&] { return Object("rounds/" + name).IsActive(); });
    auto& round = Get<LitteringGame4>("rounds/" + name);
    WaitUntil([&] { return round.isOpen; });
    return round;
  }
  void Trace(const std::string& name) {
    auto& round = Round(name);
    const int finger = Press("rounds/" + name + "/marker");
    for (int part = 1; part <= 40; ++part) {
      Move(finger, Beside(round.InWorld(), static_cast<float>(part) / 40), 0.08f);
      if (part != 24) continue;
      Picture("round-" + name);
      EXPECT_EQ(round.maskParent->Children().back()->Position().XY(), round.InWorld().Vertex(round.movingIndex - 1))
          << "the colour comes behind the litter";
    }
    Lift(finger);
  }
};

TEST_F(LitteringGame3Test, ThreeRoadsLeadToTheBasket) {
  Begin();
  Wait(2);
  Picture("start");
  Round("1");
  Wait(0.4f);
  Picture("whole-road");
  for (const char* round : {"1", "2", "3"}) Trace(round);
  EXPECT_EQ(finished, 0);
  Wait(2);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "intro-2", "task", "praise-1", "again", "task", "praise-2", "again", "task",
                           "outro", "outro-2"}));
}

TEST_F(LitteringGame3Test, AShortCutDoesNotCountAndAnIdleChildIsShownTheRest) {
  Begin();
  auto& round = Round("1");
  const Vec2 halfWay = round.InWorld().PointAtTime(0.5f);
  const int finger = Press("rounds/1/marker"), second = Press("ravina");
  Move({{finger, "basket"}, {second, halfWay}});
  EXPECT_LT(round.Progress(), 0.5f);
  Lift(second);
  Lift(finger);

  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(30);
  Wait(1);
  Picture("hint");
  EXPECT_GT(hand.Object().Position().x, Object("rounds/1/marker").Position().x);
}

}  // namespace
}  // namespace littering::game3
