#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "episodes/manners/game2/game.h"

namespace manners::game2 {
namespace {

class MannersGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/manners/game2/scene");
    WaitUntil([&] { return game().isOpen; });
  }
  MannersGame2& game() { return Get<MannersGame2>("game"); }
  Piece OneThatIs(Verdict verdict) {
    for (const Piece& item : game().pieces)
      if (game().Judge(item, game().slots[0]) == verdict) return item;
    return nullptr;
  }
  void PackAll() {
    for (int i = 0; i < 5; ++i) {
      WaitUntil([&] { return game().isOpen; });
      Wait(1);
      Picture("row-" + std::to_string(i));
      Drag(OneThatIs(Verdict::Right), "basket");
    }
  }
};

TEST_F(MannersGame2Test, FiveGoodThingsAreInTheBasket) {
  Begin();
  PackAll();
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  Picture("end");
  EXPECT_EQ(spoken, (Names{"intro", "praise-1", "praise-2", "praise-3", "praise-1", "praise-2", "outro"}));
}

TEST_F(MannersGame2Test, WhatNobodyCanEatGoesBackAndIsToldOnceAtATime) {
  Begin();
  const Piece item = OneThatIs(Verdict::Wrong);
  const Vec2 home = item->Position().XY();
  Drag(item, "basket");
  Picture("wrong");
  const auto words = spoken.size();
  Wait(0.8f);
  Drag(item, "basket");  // while the first word is still being said
  EXPECT_EQ(spoken.size(), words);
  Wait(2);
  EXPECT_EQ(item->Position().XY(), home);
  EXPECT_EQ(game().PlacedCount(), 0);

  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(30);
  Picture("hint");
  EXPECT_NEAR(hand.Object().Position().x, OneThatIs(Verdict::Right)->Position().x, 0.5f);
}

}  // namespace
}  // namespace manners::game2
