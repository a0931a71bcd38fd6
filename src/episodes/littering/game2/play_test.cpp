#include "play_test.h"
#include "engine/screen/input.h"

#include "engine/pictures/sprite.h"
#include "episodes/littering/game2/game.h"

namespace littering::game2 {
namespace {

class LitteringGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/littering/game2/scene"); }
  void Find(const std::string& piece) {
    WaitUntil([&] { return Get<LitteringGame2Mini1>("finding").isOpen; });
    Picture("find-" + piece);
    Tap("finding/things/" + piece);
  }
  void FindAll() {
    for (const std::string piece : {"1", "2", "3"}) Find(piece);
  }
  void LoadAll() {
    WaitUntil([&] { return lorry().isOpen; });
    Picture("lorry");
    for (const std::string piece : {"banana", "canned-food", "cup-with-straw", "rolled-up-newspaper"})
      Drag("lorry/items/" + piece, "slot/" + piece + "-spot");
  }
  LitteringGame2Mini2& lorry() { return Get<LitteringGame2Mini2>("lorry"); }
};

TEST_F(LitteringGame2Test, TheBeachIsTidiedUp) {
  Begin();
  Wait(2);
  Picture("start");
  FindAll();
  LoadAll();
  Wait(1);
  Picture("loaded");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  Picture("end");
  EXPECT_EQ(spoken, (Names{"intro-1", "intro-2", "task-1", "found-1", "task-2", "found-2", "task-3", "found-3",
                           "lorry-intro", "lorry-task", "outro"}));
}

TEST_F(LitteringGame2Test, OnlyTheAskedPieceFlies) {
  Begin();
  auto& finding = Get<LitteringGame2Mini1>("finding");
  WaitUntil([&] { return finding.isOpen; });
  Tap(Object("orvik").Position().XY() + Vec2{0, 3.5f});  // his face. The lorry's driver is not there yet
  EXPECT_EQ(Get<Actor>("orvik").Playing(0)->name, "fun");
  const Vec2 banana = Object("finding/things/3").Position().XY();
  for (const char* other : {"finding/things/crab", "finding/things/3"}) Tap(other);
  Wait(1);
  EXPECT_TRUE(finding.isOpen);
  EXPECT_EQ(Object("finding/things/3").Position().XY(), banana);
  EXPECT_NEAR(Object("finding/things/crab").LocalAngle(), 0, 0.1f);

  // A finger that slides off it has not tapped it.
  const int finger = Press("finding/things/1");
  Move(finger, "finding/things/crab");
  Lift(finger);
  EXPECT_TRUE(finding.isOpen);
  Tap("finding/things/1");
  EXPECT_FALSE(finding.isOpen);
}

TEST_F(LitteringGame2Test, AWrongSpotSendsThePieceBackToTheShelf) {
  Begin();
  Input::Now().multiTouch = true;
  FindAll();
  WaitUntil([&] { return lorry().isOpen; });
  const Vec2 home = Object("lorry/items/banana").Position().XY();
  const int first = Press("lorry/items/banana"), second = Press("lorry/items/canned-food");
  Move({{first, "slot/canned-food-spot"}, {second, "slot/canned-food-spot"}});
  Picture("held");
  Lift(first);
  Lift(second);
  Wait(3);
  EXPECT_EQ(Object("lorry/items/banana").Position().XY(), home);
  EXPECT_NEAR(Object("lorry/items/banana").LocalAngle(), 0, 0.1f);
  EXPECT_LE(lorry().PlacedCount(), 1);
}

TEST_F(LitteringGame2Test, AnIdleChildIsShownWhatToDo) {
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(60);
  Picture("hint-find");
  EXPECT_NEAR(hand.Object().Position().x, Object("finding/things/1").Position().x, 0.5f);
  FindAll();
  WaitForHint(60);
  Picture("hint-lorry");
}

}  // namespace
}  // namespace littering::game2
