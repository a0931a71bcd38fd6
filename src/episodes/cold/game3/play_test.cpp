#include "play_test.h"

#include "engine/screen/particle_sprite.h"
#include "episodes/cold/game3/game.h"

namespace cold::game3 {
namespace {

class ColdGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/cold/game3/scene");
    WaitUntil([&] { return spoken.size() == 2; });
    Wait(0.6f);
  }
  std::string Germ(int number) { return "bacteria/" + std::to_string(number); }
  void Rub(int finger, int germ) {
    for (int i = 0; i < 40 && Object(Germ(germ)).tag != "installed"; ++i) Move(finger, Germ(germ), 0.1f);
    EXPECT_EQ(Object(Germ(germ)).tag, "installed");
  }
};

TEST_F(ColdGame3Test, GermsAreWrappedAndPopped) {
  Open("episodes/cold/game3/scene");
  WaitForLine("task-1");
  const int finger = Press(Vec2{2, 0});  // the soap still comes
  Wait(0.6f);
  Picture("soap");
  for (int germ = 1; germ <= 5; ++germ) Rub(finger, germ);
  Picture("foam");
  EXPECT_EQ(spoken.size(), 2u);
  Rub(finger, 6);
  Lift(finger);
  WaitForLine("task-2");
  Picture("bubbles");
  const int slow = Press(Germ(1));
  Wait(0.6f);  // it wanders on
  Lift(slow);
  for (int germ = 2; germ <= 6; ++germ) {
    EXPECT_EQ(finished, 0);
    Tap(Germ(germ));
    Tap(Germ(germ));
  }
  WaitForLine("outro-2");
  for (const auto& germ : Object("bacteria").GetBelow<FigureSprite>()) EXPECT_FALSE(germ->IsOn()) << "all gone";
  Wait(1);
  Picture("joy");
  WaitUntil([&] { return Object("sparks/1").IsActive(); });
  Wait(0.5f);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task-1", "outro-1", "task-2", "outro-2"}));
}

TEST_F(ColdGame3Test, GermsMayBeTapped) {
  Begin();
  int taps = 0;
  for (int germ = 1; germ <= 6; ++germ)
    for (; Object(Germ(germ)).tag != "installed" && taps < 60; ++taps) {
      Tap(Germ(germ));
      Wait(0.8f);
    }
  EXPECT_LT(taps, 10);
}

TEST_F(ColdGame3Test, TheSoapFollowsTheFingerThatCameLast) {
  Speak("de", "cold", 3);
  Begin();
  WaitForHint(30);
  Picture("hint");
  const Vec2 start = Object("soap").Position().XY();
  const int first = Press(Vec2{-6, 0}), second = Press(Vec2{6, 3});
  Move(first, Vec2{-6, -4}, 0.3f);
  EXPECT_GT(Object("soap").Position().x, start.x);
  EXPECT_LT(Distance(Object("soap").Position().XY(), start), 4) << "it does not jump";
  Lift(second);
  Move(first, Vec2{-6, 4}, 1);
  const Vec2 wanted{6, 3};
  EXPECT_LT(Distance(Object("soap").Position().XY(), wanted), 0.01f) << "a tap is enough";
  const auto& foam = Get<ParticleSprite>("soap/foam");
  EXPECT_FALSE(foam.emitter.IsEmitting());
}  // and the child leaves

}  // namespace
}  // namespace cold::game3
