/*
 * Plays the queue by dragging things to ants: one test serves everybody up to the party, the other
 * uses two fingers at once. Begin must come first, since the helpers work on the queue and the
 * panel that it fetches. Serve waits until both the ant and its thing can be touched, then drags
 * and checks that the ant has been served.
 */
#include "play_test.h"

#include "episodes/ants/game3/game.h"

namespace ants::game3 {
namespace {

class AntsGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/ants/game3/scene");
    queue_ = Get<AntsController>("queue");
    items_ = Get<ItemsController>("items");
  }
  Ref<AntView> Head() { return queue_->GetFirstAnt(); }
  // The collider is on only while the ant accepts things.
  static bool CanTake(Ref<AntView> ant) { return ant->Object().Get<BoxCollider>()->IsOn(); }
  std::vector<Ref<AntView>> Ants() { return Object("queue").GetBelow<AntView>(); }
  Ref<ItemView> ItemFor(Ref<AntView> ant) { return items_->GetItemByType(ant->ItemData); }
  void WaitUntilAllAreThere() {
    // Four ants have come in, the third can take things and the panel holds four; the extra wait
    // lets the last ones arrive.
    WaitUntil([&] { return Ants().size() == 4 && CanTake(Ants()[2]) && Object("items").ChildCount() == 4; });
    Wait(1.5f);
  }
  void Serve(Ref<AntView> ant) { Serve(ant, ant->Object().Child("hand")); }
  void Serve(Ref<AntView> ant, Spot where) {
    // Each part may fail for a while: the ant still walks, its thing is not on the panel yet, or
    // it is still flying in.
    WaitUntil([&] { return CanTake(ant) && ItemFor(ant) && ItemFor(ant)->Object().Get<BoxCollider>()->IsOn(); });
    Drag(ItemFor(ant)->Object(), where);
    EXPECT_TRUE(ant->IsCompleted);
  }
  Ref<AntsController> queue_;
  Ref<ItemsController> items_;
};

TEST_F(AntsGame3Test, EveryAntGetsWhatItWants) {
  Begin();
  Wait(2);
  Picture("they-come");
  WaitUntilAllAreThere();
  EXPECT_FALSE(CanTake(Ants()[3])) << "three at a time";
  Picture("task");
  const auto first = Head(), second = Ants()[1], third = Ants()[2];

  // Wishes do not repeat until every kind has come, so the first ant wants something else and must
  // refuse this. The thing then has to return to where it lay.
  const auto wrong = ItemFor(second);
  const Vec2 home = wrong->Object().Position().XY();
  Drag(wrong->Object(), first->Object().Child("hand"));
  EXPECT_FALSE(first->IsCompleted);
  Wait(2);
  EXPECT_LT(Distance(wrong->Object().Position().XY(), home), 0.01f);

  Serve(second, second->Object().Child("hand")->Position().XY() + Vec2{-1, 0});  // held out to it
  Wait(1);
  Picture("second");
  EXPECT_EQ(Head(), first) << "it waits for the head";
  const float place = third->Object().Position().x;
  Serve(first, first->Object().Position().XY() + Vec2{0.2f, -0.4f});  // laid at its feet
  Wait(1);
  Picture("they-go");
  EXPECT_EQ(Head(), third);
  WaitUntil([&] { return CanTake(third); });
  // Both ants ahead have left together, so the third moves straight to the head.
  EXPECT_LT(third->Object().Position().x, place - 5) << "two places at once";

  // The head may be served but not sent off yet. Then the loop only waits, because Serve would
  // wait for a collider that stays off.
  while (Head())
    if (Head()->IsCompleted) Wait(0.2f);
    else Serve(Head());
  WaitForLine("outro");
  Wait(3);
  Picture("party");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
  // Ants that went home are not destroyed, so all six are still found.
  EXPECT_EQ(Ants().size(), 6u);
}

TEST_F(AntsGame3Test, TwoFingersServeTwoAntsAndTheHandHelps) {
  Speak("de", "ants", 3);
  Begin();
  WaitUntilAllAreThere();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(10);
  Wait(1);
  Picture("hint");
  const auto first = Ants()[0], second = Ants()[1];
  // Both fingers stay down; the numbers from Press tell Move and Lift which one is meant.
  const int one = Press(ItemFor(first)->Object()), other = Press(ItemFor(second)->Object());
  // Picking up a thing stops the hint, so the hand must be gone at once.
  EXPECT_FALSE(hand.IsWorking());
  Move({{one, first->Object().Child("hand")}, {other, second->Object().Child("hand")}});
  Lift(one), Lift(other);
  EXPECT_TRUE(first->IsCompleted && second->IsCompleted);
}  // and leave

}  // namespace
}  // namespace ants::game3
