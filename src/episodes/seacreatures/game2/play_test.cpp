#include "play_test.h"

#include <set>

#include "episodes/seacreatures/game2/game.h"

namespace seacreatures::game2 {
namespace {

class SeaCreaturesGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/seacreatures/game2/scene"); }
  Ref<ItemView> Item(bool isRight) {
    for (const auto& item : Get<ShelfController>("shelf").Items)
      if (item->GameItem.IsTargetItem == isRight) return item;
    return nullptr;
  }
  bool IsIn() { return Object("shelf").Position().y == -3.85f; }
  static bool CanBeTapped(Ref<ItemView> item) { return item->Object().Get<BoxCollider>()->IsOn(); }
};

TEST_F(SeaCreaturesGame2Test, TheSeaFillsWithFriends) {
  Begin();
  std::set<std::string> names;
  for (int round = 0; round < 5; ++round) {
    WaitUntil([&] { return IsIn(); });
    if (round == 1) Picture("task");
    if (round == 1) {
      const auto wrong = Item(false);
      Tap(wrong->Object());
      EXPECT_FALSE(CanBeTapped(wrong));
      Wait(0.7f);
      EXPECT_TRUE(CanBeTapped(wrong));
    }
    const auto right = Item(true);
    const std::string name = right->GameItem.RigAttachmentName;
    names.insert(name);
    Tap(right->Object());
    EXPECT_FALSE(CanBeTapped(right));
    WaitUntil([&] { return Object("rigs/" + name).IsActive(); }, 1);
    Wait(0.4f);
    if (round == 4) Picture("hands");
    if (round > 0) EXPECT_TRUE(Object("hands/" + name).IsActive());
  }
  EXPECT_EQ(names.size(), 5u);
  Wait(2);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task-1", "task-2", "task-3", "task-4", "outro"}));
}

TEST_F(SeaCreaturesGame2Test, TheHandTapsForAnIdleChild) {
  Speak("de", "seacreatures", 2);
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(12);
  Picture("hint");
  EXPECT_LT(Distance(Object("hint").Position().XY(), Item(true)->Object().Position().XY()), 0.1f);
  Tap(Item(true)->Object());
  Wait(1);
  EXPECT_FALSE(hand.IsWorking());
}  // and leave

}  // namespace
}  // namespace seacreatures::game2
