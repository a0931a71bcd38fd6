#include "play_test.h"

#include "engine/screen/figure_actor.h"
#include "episodes/cold/game1/game.h"

namespace cold::game1 {
namespace {

class ColdGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/cold/game1/scene");
    WaitForTouch();
    Wait(0.5f);
  }
  void WaitForTouch() {
    WaitUntil([&] { return Get<PhysicsRaycaster>("camera").IsOn() && World::Now().Time() > 1; });
  }
  void Cook(const std::string& vegetable) {
    WaitForTouch();
    Tap("items/" + vegetable);
    Wait(1.3f);
    Picture("into-" + vegetable);
    WaitUntil([&] { return !Object("items/" + vegetable).IsActive(); });
  }
  std::string Move() { return Get<Actor>("brosker").Playing(1)->name; }
};

TEST_F(ColdGame1Test, FiveVegetablesMakeASoup) {
  Begin();
  Picture("asks");
  Tap("items/tomato");
  EXPECT_EQ(Move(), "wrong");
  Tap("brosker");
  EXPECT_EQ(Move(), "wrong") << "he thinks first";
  WaitUntil([&] { return Move() == "idle"; });
  Tap("brosker");
  EXPECT_EQ(Move(), "tap");
  Cook("potato");
  for (const char* vegetable : {"carrot", "tomato", "broccoli", "ear-of-corn"}) {
    EXPECT_EQ(finished, 0);
    Cook(vegetable);
  }
  WaitUntil([&] { return Move() == "fun"; }, 2);
  EXPECT_TRUE(Exists("confetti")) << "while he is glad";
  WaitForLine("outro");
  Wait(0.8f);
  Picture("end");
  EXPECT_EQ(Move(), "idle") << "he was glad before";
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "potato", "carrot", "tomato", "broccoli", "ear-of-corn", "outro"}));
}

TEST_F(ColdGame1Test, TheHandPointsAtWhatIsAskedForInGermanToo) {
  Speak("de", "cold", 1);
  Begin();
  Cook("potato");
  WaitForTouch();
  const int finger = Press("items/carrot"), second = Press("items/tomato");  // it is flying already
  Lift(finger);
  Lift(second);
  EXPECT_EQ(Move(), "right");
  WaitForLine("tomato");
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(30);
  EXPECT_NEAR(hand.Object().Position().x, Object("items/tomato").Position().x, 0.5f);
  Picture("hint");
}  // and the child leaves

}  // namespace
}  // namespace cold::game1
