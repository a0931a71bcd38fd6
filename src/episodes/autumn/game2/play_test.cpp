#include "play_test.h"

#include "engine/scene/camera.h"
#include "episodes/autumn/game2/game.h"

namespace autumn::game2 {
namespace {

class AutumnGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/autumn/game2/scene");
    game_ = Get<AutumnGame2>("game");
  }
  // The one that will be down first.
  Ref<SceneObject> LowestLeaf() {
    Ref<SceneObject> lowest;
    for (const auto& leaf : Object("leaves").Children())
      if (leaf->Get<Body>()->kind == BodyKind::Falling && leaf->Position().y > -2.5f)
        if (!lowest || leaf->Position().y < lowest->Position().y) lowest = leaf;
    return lowest;
  }
  Ref<AutumnGame2> game_;
};

TEST_F(AutumnGame2Test, TenLeavesFillTheBasket) {
  Begin();
  Wait(2);
  Picture("start");
  const int finger = Press(Vec2{0, -4});
  double half = 0;
  while (!game_->_hasGameEnded && Time() < 60) {
    const auto leaf = LowestLeaf();
    Move(finger, Vec2{leaf ? leaf->Position().x : 0, -4}, 0.1f);
    if (half == 0 && game_->_counterOfLeaves == 5) {
      half = Time();
      Picture("half");
      EXPECT_NEAR(game_->_progressCounterImage->fill.amount, 0.5f, 0.11f);
    }
  }
  EXPECT_EQ(game_->_counterOfLeaves, 10);
  Wait(2);
  Picture("full");
  EXPECT_NEAR(Object("bucket").Position().x, 0, 0.01f);
  Move(finger, Vec2{5, -4});
  EXPECT_NEAR(Object("bucket").Position().x, 0, 0.01f) << "he has arrived";
  WaitUntil([&] { return finished == 1; });
  Wait(4);
  EXPECT_EQ(Object("leaves").ChildCount(), 4) << "nothing lies about";
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(AutumnGame2Test, TheLastFingerLeadsAndTheBasketStaysOnTheScreen) {
  Speak("de", "autumn", 2);
  Begin();
  const float edge = Camera::Main()->HalfView().x;
  const int first = Press(Vec2{-edge + 0.1f, 0}), second = Press(Vec2{edge - 0.1f, 0});
  Wait(1);
  const Box basket = game_->_bucketRend->Bounds();
  EXPECT_NEAR(basket.max.x, edge, 0.05f);
  Move(first, Vec2{0, 0});
  EXPECT_EQ(game_->_bucketRend->Bounds().max.x, basket.max.x);
  Lift(second);
  WaitUntil([&] { return Object("leaves").ChildCount() > 6; });  // and leaves in the rain
}

}  // namespace
}  // namespace autumn::game2
