#include "play_test.h"

#include "episodes/lost/game1/game.h"

namespace lost::game1 {
namespace {

class LostGame1Test : public PlayTest {
 protected:
  using Item = LostGame1::Item;
  void Begin() { Open("episodes/lost/game1/scene"); }
  LostGame1& game() { return Get<LostGame1>("game"); }
  std::vector<Item>& Items() { return game()._currentItemList; }
  void WaitForTurn() {
    WaitUntil([&] { return game()._isTouchEnable; });
  }
  Item TwinOf(Item item) {
    for (const Item& other : Items())
      if (other != item && other->Id == item->Id) return other;
    return nullptr;
  }
  Item Odd() {
    for (const Item& item : Items())
      if (!TwinOf(item)) return item;
    return nullptr;
  }
  void FindAllPairs() {
    while (Items().size() > 1) {
      WaitForTurn();
      const Item one = Items()[0] == Odd() ? Items()[1] : Items()[0];
      Tap(one->Object());
      Tap(TwinOf(one)->Object());
      Wait(1);
    }
  }
};

TEST_F(LostGame1Test, TheOddThingOfEachRoundIsFound) {
  Begin();
  for (const std::size_t things : {5u, 7u, 9u}) {
    WaitForTurn();
    ASSERT_EQ(Items().size(), things);
    Picture(std::to_string(things));
    if (things == 5) {
      const Item odd = Odd(), other = Items()[0] == odd ? Items()[1] : Items()[0];
      Tap(odd->Object());
      Tap(odd->Object());
      EXPECT_TRUE(odd->IsTouched) << "a double tap chooses it, too";
      Wait(0.5f);
      Tap(odd->Object());  // and back
      EXPECT_FALSE(odd->IsTouched);
      Tap(odd->Object());
      Wait(0.3f);
      Tap(other->Object());
      Picture("wrong");
      Wait(1);
      EXPECT_FALSE(odd->IsTouched || other->IsTouched);
      Tap(other->Object());
      Tap("tulma");
      EXPECT_FALSE(other->IsTouched);
    }
    FindAllPairs();
    EXPECT_EQ(finished, 0);
  }
  WaitForLine("outro");
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken,
            (Names{"intro", "task-1", "wrong-1", "found-1", "task-2", "found-2", "task-3", "found-3", "outro"}));
}

TEST_F(LostGame1Test, AnIdleChildIsShownAPairAndWhatWasFoundStaysOnTheShelf) {
  Speak("de", "lost", 1);
  Begin();
  WaitForTurn();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(10);
  const Vec2 place = hand.Object().Position().XY();
  EXPECT_GT(Distance(place, Odd()->Object().Position().XY()), 1);
  FindAllPairs();
  WaitForTurn();
  Tap("shelf/slots/1");
  for (const Item& item : Items()) EXPECT_FALSE(item->IsTouched);
}  // and the child leaves

}  // namespace
}  // namespace lost::game1
