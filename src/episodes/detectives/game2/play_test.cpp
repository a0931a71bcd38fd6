#include "play_test.h"

#include <algorithm>

#include "episodes/detectives/game2/game.h"

namespace detectives::game2 {
namespace {

class DetectivesGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/detectives/game2/scene");
    WaitUntil([&] { return Get<GameController>("cards").isOpen; });
    Wait(0.5f);
  }
  Ref<SceneObject> CardAt(int number) { return Object("cards/" + std::to_string(number)); }
  Ref<Card> Face(int number) { return CardAt(number)->Get<Card>(); }
  Ref<SceneObject> Partner(int number) { return Get<GameController>("cards").PartnerOf(Face(number))->Object(); }
  int Left() {
    int left = 0;
    for (const auto& card : Get<GameController>("cards").cards) left += !card->isFound;
    return left;
  }
  void FindAll() {
    for (int i = 1; i <= 8; ++i) {
      if (Face(i)->isFound) continue;
      Tap(CardAt(i));
      Tap(Partner(i));
      Wait(1.3f);
    }
  }
};

TEST_F(DetectivesGame2Test, AllPairsAreFoundAndTheTrailIsSeen) {
  Open("episodes/detectives/game2/scene");
  Tap(Vec2{-0.2f, 1.7f});
  WaitUntil([&] { return spoken.size() == 2; });
  Wait(1);
  Picture("look");
  Tap(CardAt(2));  // too early
  WaitUntil([&] { return Get<GameController>("cards").isOpen; });
  Picture("start");

  int other = 2;
  while (Face(other)->kind == Face(1)->kind) ++other;
  Tap(CardAt(1));
  Tap(CardAt(1));  // lies open already
  Wait(0.3f);
  Tap(CardAt(other));
  Wait(0.5f);
  Picture("wrong");
  Tap(Partner(1));  // two are being judged
  WaitUntil([&] { return !Face(1)->isFaceUp; });
  EXPECT_FALSE(Face(other)->isFaceUp);
  EXPECT_EQ(Left(), 8);
  Wait(0.6f);

  Tap(CardAt(1));
  Tap(Partner(1));
  WaitUntil([&] { return Left() == 6; });
  Wait(0.3f);
  Picture("right");
  Wait(1);
  EXPECT_GT(CardAt(1)->Position().y, 6) << "a pair flies away";
  FindAll();
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return spoken.size() == 3; });
  Picture("trail");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(DetectivesGame2Test, TheHandPointsAtThePartnerOfTheOpenCard) {
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  const auto isPointedAt = [&](const auto& card) {
    return Distance(Object("hint").Position().XY(), card->Object().Position().XY()) < 0.01f;
  };
  const auto& cards = Get<GameController>("cards").cards;
  EXPECT_EQ((*std::ranges::find_if(cards, isPointedAt))->kind, "camera") << "the last pair of the list";
  Tap(CardAt(3));
  EXPECT_FALSE(hand.IsOn());
  WaitForHint(9);
  Picture("hint");
  EXPECT_LT(Distance(Object("hint").Position().XY(), Partner(3)->Position().XY()), 0.01f);
  Press(Partner(3));
  EXPECT_FALSE(hand.IsOn());
}  // and the child leaves

}  // namespace
}  // namespace detectives::game2
