#include "engine/scene/tweens.h"

#include <gtest/gtest.h>

#include "engine/pictures/sprite.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

class TweensTest : public testing::Test {
 protected:
  World world;
  Ref<SceneObject> thing = MakeObject("thing");
  int done = 0;
  Callback<> count{[this] { ++done; }};
  void Frames(int n) {
    while (n-- > 0) world.Step();
  }
};

TEST_F(TweensTest, ReadsItsStartAtTheFirstStepAndEndsExactly) {
  MoveTo(thing, Vec2{6, 0}, 0.1f).Ease(Ease::Linear).Then(count);
  thing->SetPosition(Vec2{3, 0});
  Frames(3);
  EXPECT_NEAR(thing->Position().x, 4.5f, 1e-4);
  Frames(2);
  EXPECT_EQ(done, 0);
  Frames(1);
  EXPECT_EQ(thing->Position().x, 6);
  EXPECT_EQ(done, 1);
  Frames(5);
  EXPECT_EQ(done, 1);
}

TEST_F(TweensTest, HaveASoftEndUnlessToldOtherwise) {
  MoveXTo(thing, 4, 1);
  MoveYTo(thing, 4, 1).Ease(Ease::Linear);
  Frames(30);
  EXPECT_NEAR(thing->Position().x, 3, 1e-4);
  EXPECT_NEAR(thing->Position().y, 2, 1e-4);
}

TEST(EaseTest, GoesItsWay) {
  const struct {
    Ease ease;
    float part, overshoot, expected;
  } cases[] = {
      {Ease::Linear, 0.5f, 0, 0.5f},       {Ease::InSine, 0.5f, 0, 0.2929f}, {Ease::OutQuad, 0.5f, 0, 0.75f},
      {Ease::InOutQuad, 0.25f, 0, 0.125f}, {Ease::InCubic, 0.5f, 0, 0.125f}, {Ease::InOutCubic, 0.75f, 0, 0.9375f},
      {Ease::OutCirc, 0.5f, 0, 0.8660f},   {Ease::InBack, 0.5f, 2, -0.125f}, {Ease::OutBack, 0.5f, 2, 1.125f}};
  for (const auto& c : cases) EXPECT_NEAR(Eased(c.ease, c.part, c.overshoot), c.expected, 1e-4) << int(c.ease);
  for (int ease = 0; ease <= int(Ease::InOutBack); ++ease) {
    EXPECT_NEAR(Eased(Ease(ease), 0), 0, 1e-5) << ease;
    EXPECT_NEAR(Eased(Ease(ease), 1), 1, 1e-5) << ease;
  }
}

TEST_F(TweensTest, LengthsThatAreNoneEndInTheNextStep) {
  for (const float seconds : {0.0f, -2.0f, NAN, INFINITY}) {
    done = 0;
    ScaleTo(thing, 3, seconds).Then(count);
    Frames(1);
    EXPECT_EQ(thing->Scale().x, 3);
    EXPECT_EQ(done, 1);
    thing->SetScale(1);
  }
}

TEST_F(TweensTest, TheLastStartedDecidesAndAnEarlierDoesNotTakeOver) {
  MoveXTo(thing, 10, 1).Then(count);
  Frames(10);
  MoveXTo(thing, -1, 0.2f).Then(count);
  MoveYTo(thing, 5, 1).Then(count);
  Frames(20);
  EXPECT_EQ(thing->Position().x, -1);
  Frames(60);
  EXPECT_EQ(thing->Position().x, -1);
  EXPECT_EQ(thing->Position().y, 5) << "x and y are two values";
  EXPECT_EQ(done, 3);
  MoveXTo(thing, 2, 0.1f);
  Frames(10);
  EXPECT_EQ(thing->Position().x, 2);
}

TEST_F(TweensTest, RelativeOnesAddUpAndTurnTheFullAmount) {
  MoveBy(thing, {2, 0}, 0.3f);
  MoveBy(thing, {3, 1}, 0.5f);
  TurnBy(thing, 720 + 90, 0.5f);
  Frames(40);
  EXPECT_NEAR(thing->Position().x, 5, 1e-4);
  EXPECT_NEAR(thing->Angle(), 90, 1e-2);
  thing->SetLocalAngle(350);
  TurnTo(thing, 10, 1).Ease(Ease::Linear);
  Frames(30);
  EXPECT_NEAR(std::remainder(thing->Angle(), 360.0f), 0, 0.1) << "the short way";
}

TEST_F(TweensTest, KilledStaysWhereItIsAndWhoeverAwaitsGoesOn) {
  struct Waiter : Component {
    int went = 0;
    Task<> Wait(Tween tween) {
      co_await tween;
      ++went;
    }
    Task<> WaitWith(Tween tween, CancelToken token) {
      co_await tween.With(token);
      went += 100;
    }
  };
  auto& waiter = MakeObject("waiter").Add<Waiter>();
  waiter.Wait(MoveXTo(thing, 10, 1).Ease(Ease::Linear).Then(count));
  Frames(30);
  KillTweens(thing);
  Frames(1);
  EXPECT_NEAR(thing->Position().x, 5, 1e-3);
  EXPECT_EQ(waiter.went, 1);
  EXPECT_EQ(done, 0);

  CancelSource source;
  waiter.WaitWith(MoveXTo(thing, 0, 1).Then(count), source.Token());
  Frames(10);
  source.Cancel();
  const float at = thing->Position().x;
  Frames(60);
  EXPECT_EQ(thing->Position().x, at);
  EXPECT_EQ(waiter.went, 1);

  MoveXTo(thing, 7, 1).Then(count);
  FinishTweens(thing);
  EXPECT_EQ(thing->Position().x, 7);
  EXPECT_EQ(done, 1);

  waiter.Wait(MoveXTo(thing, 9, 1).Then(count));
  Destroy(thing);
  Frames(2);
  EXPECT_EQ(waiter.went, 2) << "its object is gone: over, without what follows";
  EXPECT_EQ(done, 1);
}

TEST_F(TweensTest, KillingTheMovesOfAnObjectLeavesTheRest) {
  auto& sprite = thing->Add<Sprite>();
  const Tween fade = FadeTo(sprite, 0, 0.2f), move = MoveXTo(thing, 9, 0.2f), turn = TurnTo(thing, 90, 0.2f);
  Sequence sequence;
  sequence.Add(ScaleTo(thing, 3, 0.2f));
  KillTweens(thing);
  const Tween later = MoveYTo(thing, 2, 0.2f);
  EXPECT_TRUE(move.IsOver() && turn.IsOver());
  Frames(13);
  EXPECT_EQ(sprite.colour.a, 0);
  EXPECT_EQ(thing->Position(), Vec3(0, 2, 0));
  EXPECT_EQ(thing->Scale().x, 3);
  FadeTo(sprite, 1, 0.2f);
  KillTweens(Ref<Sprite>(sprite));
  Frames(13);
  EXPECT_EQ(sprite.colour.a, 0);
}

TEST_F(TweensTest, RunsOnInactiveObjectsAndIsSilentForGoneOwners) {
  struct Owner : Component {
    int* heard;
    void Go(Ref<SceneObject> what) {
      MoveXTo(what, 4, 0.2f).Then([this] { ++*heard; });
    }
  };
  auto& owner = MakeObject("owner").Add<Owner>();
  owner.heard = &done;
  thing->SetActive(false);
  Callback<>(&owner, [&] { owner.Go(thing); })();
  Destroy(owner.Object());
  Frames(20);
  EXPECT_EQ(thing->Position().x, 4);
  EXPECT_EQ(done, 0);
}

TEST_F(TweensTest, SequencesRunTheirPartsInTurnAndRound) {
  std::string order;
  Sequence sequence;
  sequence.Add(MoveXTo(thing, 1, 0.1f).Then([&] { order += "a"; }))
      .Join(ScaleTo(thing, 2, 0.05f))
      .Pause(0.1f)
      .Call([&] { order += "b"; })
      .Add(MoveXTo(thing, 0, 0.1f));
  sequence.Loops(2).Then([&] { order += "!"; });
  Frames(6);
  EXPECT_EQ(thing->Position().x, 1);
  EXPECT_EQ(thing->Scale().x, 2);
  EXPECT_EQ(order, "a");
  Frames(7);
  EXPECT_EQ(order, "ab");
  Frames(24);
  EXPECT_EQ(order, "abab!");
  EXPECT_EQ(thing->Position().x, 0);
  Frames(30);
  EXPECT_EQ(order, "abab!");

  Sequence grows;  // while its first part takes its last step
  grows
      .Add(MoveXTo(thing, 1, 0.1f).Then([&] {
        for (int i = 0; i < 9; ++i) grows.Call([&] { order += "c"; });
      }))
      .Pause(0.1f);
  Frames(30);
  EXPECT_EQ(order, "abab!ccccccccc");
}

TEST_F(TweensTest, InASequenceTheStartIsReadWhenItsTurnComes) {
  Sequence().Pause(0.1f).Add(MoveXTo(thing, 10, 0.2f).Ease(Ease::Linear));
  Frames(3);
  thing->SetPosition(Vec2{6, 0});
  Frames(9);
  EXPECT_NEAR(thing->Position().x, 8, 1e-3);
}

TEST_F(TweensTest, LoopsGoRoundAddUpAndComeBack) {
  MoveXTo(thing, 1, 0.1f).Ease(Ease::Linear).Loops(3, Loop::Add);
  Frames(20);
  EXPECT_NEAR(thing->Position().x, 3, 1e-4);
  MoveXTo(thing, 5, 0.1f).Loops(2, Loop::ThereAndBack).Then(count);
  Frames(6);
  EXPECT_NEAR(thing->Position().x, 5, 0.2);
  Frames(8);
  EXPECT_NEAR(thing->Position().x, 3, 1e-4);
  EXPECT_EQ(done, 1);
  const Tween endless = ScaleTo(thing, 2, 0.1f).Loops(-1, Loop::ThereAndBack);
  Frames(1000);
  EXPECT_FALSE(endless.IsOver());
}

TEST_F(TweensTest, JumpsAndCornersArrive) {
  JumpTo(thing, {4, 0, 0}, 2, 1, 0.2f).Ease(Ease::Linear);
  Frames(6);
  EXPECT_NEAR(thing->Position().y, 2, 0.01);
  Frames(6);
  EXPECT_EQ(thing->Position(), Vec3(4, 0, 0));
  MoveAlong(thing, {{4, 3, 0}, {5, 3, 0}}, 0.4f).Ease(Ease::Linear);
  Frames(18);
  EXPECT_NEAR(thing->Position().y, 3, 1e-3);
  EXPECT_NEAR(thing->Position().x, 4, 1e-3);
  Frames(6);
  MoveAlong(thing, {{0, 0, 0}}, 0.1f);
  Frames(6);
  EXPECT_EQ(thing->Position(), Vec3(0, 0, 0));
}

}  // namespace
}  // namespace engine
