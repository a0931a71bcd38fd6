#include "play_test.h"

#include "engine/scene/camera.h"
#include "episodes/seacreatures/game1/game.h"

namespace seacreatures::game1 {
namespace {

class SeaCreaturesGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/seacreatures/game1/scene"); }
  // Waits until it lies on the shelf.
  Ref<ItemView> Item(bool isRight) {
    Ref<ItemView> found;
    WaitUntil([&] {
      for (const auto& item : Object("items").GetBelow<ItemView>())
        if (item->GameItem.IsTargetItem == isRight) found = item;
      if (!found) return false;
      const SceneObject& object = found->Object();
      const Vec3 place = object.Position();
      return place.x < Camera::Main()->HalfView().x && place.y > -5 && object.Scale().x == 1 &&
             object.Get<Sprite>()->Alpha() == 1;
    });
    return found;
  }
  Actor& Octopus() { return Get<Actor>("octopus/figure"); }
  bool Does(const std::string& move) { return Octopus().Playing(0)->name == move; }
};

TEST_F(SeaCreaturesGame1Test, TheOctopusGetsHerTreasuresBack) {
  Begin();
  const auto wrong = Item(false);
  Wait(0.5f);
  Picture("task");
  Drag(wrong->Object(), "octopus");
  EXPECT_TRUE(Does("sad"));
  Wait(2.5f);
  EXPECT_FALSE(wrong->isReturning);

  for (int round = 0; round < 5; ++round) {
    Drag(Item(true)->Object(), round == 1 ? Spot(Vec2{-1.9f, 3.4f}) : "octopus/hands");  // on her head, too
    EXPECT_TRUE(Does("fun") || Does("jump"));
    Wait(0.5f);
    if (round == 0) Picture("right");
  }
  Wait(2);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task-1", "task-2", "task-3", "task-4", "outro"}));
}

// A hasty child: the next round begins while the wrong thing still flies home.
TEST_F(SeaCreaturesGame1Test, AWrongThingRightBeforeTheRightOneLosesNothing) {
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  for (int round = 0; round < 5; ++round) {
    const auto right = Item(true), wrong = Item(false);
    Drag(wrong->Object(), "octopus");
    Drag(right->Object(), "octopus/hands");
  }
  WaitUntil([&] {
    EXPECT_FALSE(hand.IsWorking()) << "nothing is left to do";
    return finished == 1;
  });
}

TEST_F(SeaCreaturesGame1Test, TheHandHelpsAgainWhenAThingHasComeHome) {
  Speak("de", "seacreatures", 1);
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  const auto right = Item(true);
  WaitForHint(10);
  Wait(1);
  Picture("hint");
  const int finger = Press(right->Object());
  EXPECT_FALSE(hand.IsWorking());
  Move(finger, Vec2{-6, 3});
  Wait(9);
  EXPECT_FALSE(hand.IsWorking()) << "it is in the child's hand";
  Lift(finger);
  WaitForHint(11);
}  // and leave

}  // namespace
}  // namespace seacreatures::game1
