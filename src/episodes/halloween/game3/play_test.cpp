#include "play_test.h"

#include <algorithm>

#include "episodes/halloween/game3/game.h"

namespace halloween::game3 {
namespace {

class HalloweenGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/halloween/game3/scene"); }

  // Those of the round that can be taken now, in the order of their buckets.
  std::vector<Ref<CommonDraggableElement>> WaitForTreats() {
    Ref<Iteration> round;
    WaitUntil([&] {
      for (const auto& one : Object("treats").GetBelow<Iteration>())
        if (std::ranges::all_of(one->Items, [&](const auto& item) {
              return !item->IsInstalled() && item->Object().Position().y == one->_centerY &&
                     item->Object().Scale().x == 1;
            }))
          round = one;
      return round && !Get<DragAndDropHandler>("treats").isTouchBlocked;
    });
    return round->Items;
  }
};

TEST_F(HalloweenGame3Test, EveryTreatComesIntoItsBucket) {
  Begin();
  Picture("start");
  for (int round = 1; round <= 4; ++round) {
    const auto treats = WaitForTreats();
    Picture("round-" + std::to_string(round));
    const Vec2 home = treats[0]->Object().Position().XY();
    Drag(treats[0]->Object(), "slots/toys");
    Wait(2);
    EXPECT_LT(Distance(treats[0]->Object().Position().XY(), home), 0.01f) << "sweets are no toys";
    EXPECT_EQ(spoken.size(), 2u);
    Drag(treats[0]->Object(), Object("slots/sweets/front").Position().XY() + Vec2{1, -1});  // at its edge
    Wait(0.2f);
    Picture("flies");
    Wait(1.5f);
    Picture("in-bucket");
    EXPECT_LT(Distance(treats[0]->Object().Position(), Object("slots/sweets").Position()), 1);
    Drag(treats[1]->Object(), "slots/fruit");
    Drag(treats[2]->Object(), "slots/toys");
  }
  EXPECT_EQ(finished, 0);
  Wait(1);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(HalloweenGame3Test, AnIdleChildIsShownWhatToDo) {
  Begin();
  const auto treats = WaitForTreats();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  const int finger = Press(treats[1]->Object());
  EXPECT_FALSE(hand.IsOn());
  Move(finger, Vec2{0, 0});
  Press(treats[2]->Object());  // the other hand takes another treat
  EXPECT_FALSE(treats[1]->IsDragged());
  EXPECT_TRUE(treats[2]->IsDragged());
}  // and the child leaves

}  // namespace
}  // namespace halloween::game3
