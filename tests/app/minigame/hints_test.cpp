/*
 * Plays the hint hand's sequences on stepped time and checks where the hand starts, when it
 * vanishes and where it ends. The fixture builds one controller with a hand sprite below it, and
 * the static calls of HintController act on that one. The last test puts idle timers on top: they
 * show the same hand after about eight quiet seconds, and a reset starts the count anew.
 */
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "minigame/hint_controller.h"
#include "minigame/hint_timers.h"

namespace minigame {
namespace {

class HintsTest : public testing::Test {
 protected:
  // The red, opaque start colour lets a test see that a show sets the colour itself, to white with
  // no alpha.
  HintsTest() { hand.colour = {1, 0, 0, 1}; }
  bool IsSeen() { return hand.IsOn(); }
  Vec3 Place() { return hint->Object().Position(); }

  World world;
  // Must stand before hand, whose initialiser reads hint->Object(), since members are built in the
  // order of declaration.
  Ref<HintController> hint = MakeObject("hint").Add<HintController>();
  Sprite& hand = MakeObject("hand", hint->Object()).Add<Sprite>();
  void SetUp() override { hint->hintSpriteRenderer = hand, hand.SetOn(false); }
};

TEST_F(HintsTest, EachSequenceTakesItsTimeAndItsWay) {
  const std::vector<Vec3> path{{1, 1, 0}, {2, 1, 0}, {3, 1, 0}};
  const struct {
    const char* name;
    std::function<void()> show;
    float seconds;
    Vec3 start, end;
  } cases[] = {
      {"drag", [] { HintController::ShowHint(Vec3(1, 2, 3), Vec3(4, 5, 6), 0.35f, 1.5f); }, 2.9f, {1, 2, 3}, {4, 5, 6}},
      {"zigzag",
       [] { HintController::ShowHint(Vec3(), Vec3(1, 0, 0), Vec3(1, 1, 0), Vec3(2, 1, 0), 0.5f, 3); },
       5,
       {},
       {2, 1, 0}},
      {"tap", [] { HintController::ShowHintInOnePoinWitoutMoving({7, 7, 7}); }, 1.4f, {7, 7, 7}, {7, 7, 7}},
      {"two taps",
       [] { HintController::ShowHintInTwoPoinWitoutMoving({1, 0, 0}, {2, 0, 0}); },
       2.8f,
       {1, 0, 0},
       {2, 0, 0}},
      {"path", [&] { hint->ShowHintInPath(nullptr, path, 2); }, 3.4f, {1, 1, 0}, {3, 1, 0}},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    one.show();
    EXPECT_TRUE(IsSeen());
    EXPECT_EQ(hand.colour, kWhite.WithAlpha(0));
    EXPECT_EQ(Place(), one.start);
    HintController::ShowHint(Vec3(9, 9, 9), Vec3(9, 9, 9), 1, 1);  // it is busy
    // The two steps bracket the end: a drag of 2.9 seconds is still seen at 2.85 and gone at 2.95.
    StepFor(one.seconds - 0.05f);
    EXPECT_TRUE(IsSeen());
    StepFor(0.1f);
    EXPECT_FALSE(IsSeen());
    EXPECT_NEAR(Distance(Place(), one.end), 0, 1e-4f);
  }
}

TEST_F(HintsTest, AHiddenHandIsBusyUntilItsEnd) {
  HintController::ShowHintInOnePoinWitoutMoving({});
  StepFor(0.5f);
  HintController::HideHint();
  HintController::ShowHintInOnePoinWitoutMoving({});
  EXPECT_FALSE(IsSeen());
  // 0.5 and 1 second together pass the 1.4 of a tap, so the hidden sequence has run out and the
  // next call is accepted.
  StepFor(1);
  HintController::ShowHintInOnePoinWitoutMoving({});
  EXPECT_TRUE(IsSeen());
  DestroyNow(hint->Object());
  HintController::ShowHintInOnePoinWitoutMoving({});
  HintController::HideHint();
  StepFor(2);
}

TEST_F(HintsTest, ComeWhenNothingHappensForAWhile) {
  HintManager& manager = MakeObject("manager").Add<HintManager>();
  const Ref<SceneObject> from = MakeObject("from"), to = MakeObject("to");
  manager.ChooseToShowDragHint(from, to);
  from->SetPosition(Vec3(3, 0, 0));
  StepFor(7.9f);
  manager.ResetHint();
  StepFor(7.9f);
  EXPECT_FALSE(IsSeen());
  // 7.9 and 0.15 make 8.05 seconds since the reset.
  StepFor(0.15f);
  EXPECT_TRUE(IsSeen());
  EXPECT_EQ(Place(), Vec3(3, 0, 0)) << "where it is now";
  manager.HideHint();
  StepFor(8);
  EXPECT_TRUE(IsSeen()) << "and again";
  StepFor(3);
  Destroy(from);
  StepFor(9);
  EXPECT_FALSE(IsSeen()) << "what it would drag is gone";

  manager.ChooseToShowTapHint(to);
  manager.ChooseToShowTapHint(nullptr);
  StepFor(10);
  EXPECT_FALSE(IsSeen());

  TapHint& taps = MakeObject("taps").Add<TapHint>();
  taps.UpdateTapPositions(std::make_shared<TapHint::Points>(TapHint::Points{{1, 0, 0}, {2, 0, 0}, {3, 0, 0}}));
  StepFor(8.1f);
  EXPECT_EQ(Place(), Vec3(1, 0, 0));
  StepFor(2);
  EXPECT_EQ(Place(), Vec3(2, 0, 0));
  // Two taps take 2.8 seconds from about 8 on, so by 11.1 they are over and the third point has
  // had no turn.
  StepFor(1);
  EXPECT_FALSE(IsSeen());
}

}  // namespace
}  // namespace minigame
