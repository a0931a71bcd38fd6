#include "play_test.h"

#include "episodes/friendship/game2/football.h"

namespace friendship::game2 {
namespace {

constexpr Vec2 kGood{4.2f, 3};  // over whatever stands in the way

class FriendshipFootballTest : public PlayTest {
 protected:
  void Begin() { Open("episodes/friendship/game2/scene"); }

  bool CanKick() {
    return Get<FriendshipGame2Controller>("game").isOpen && Get<CircleCollider>("ball").IsOn() &&
           Get<Sprite>("ball").Alpha() == 1;
  }

  void Kick(Vec2 pull) {
    WaitUntil([&] { return CanKick(); });
    EXPECT_LT(Distance(Where("ball"), Where("spot")), 0.01f);
    const int finger = Press("ball");
    Move(finger, Where("ball") + pull);
    Picture("aims-" + std::to_string(++kicks_));
    Lift(finger);
    Wait(0.5f);
    Picture("flies-" + std::to_string(kicks_));
  }

  Vec2 Where(const std::string& path) { return Object(path).Position().XY(); }

 private:
  int kicks_ = 0;
};

TEST_F(FriendshipFootballTest, ThreeGoalsWinTheCup) {
  Begin();
  Picture("start");
  const int early = Press("ball");  // the friend is still speaking
  Move(early, Vec2{3, 0});
  EXPECT_EQ(Where("ball"), Where("spot"));
  WaitUntil([&] { return CanKick(); });
  Move(early, Where("ball") + Vec2{-1, 1});
  Lift(early);
  Wait(6.6f);
  Picture("missed");
  EXPECT_EQ(spoken.size(), 3u) << "a word of comfort";

  const auto& goal = Get<GoalTrigger>("goal/inside");
  for (const std::string round : {"1", "2", "3"}) {
    SCOPED_TRACE("round " + round);
    Kick(kGood);
    WaitUntil([&] { return goal.isScored; }, 5);
    Wait(0.6f);
    Picture("goal-" + round);
    EXPECT_TRUE(Object("rounds/" + round).IsActive());
    EXPECT_FLOAT_EQ(Object("score/progress").Scale().x, 0.5f * std::stof(round));
    EXPECT_EQ(Object("rounds/" + round + "/star-2").Scale().x, 0) << "the ball took it along";
  }

  WaitForLine("outro");
  Wait(2);
  Picture("won");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; }, 3.1f);
  EXPECT_EQ(Names(spoken.begin() + 3, spoken.end()), (Names{"first-goal", "second-goal", "third-goal", "outro"}));
}

TEST_F(FriendshipFootballTest, TheDotsShowTheWay) {
  Begin();
  WaitUntil([&] { return CanKick(); });
  const auto& trajectory = Get<Trajectory>("game");
  const int finger = Press("ball"), other = Press("ball"), thumb = Press("ball");
  const Vec2 pull = Where("ball") + Vec2{3, 2.5f};
  Move({{finger, pull}, {other, pull}, {thumb, Where("ball") + Vec2{0.15f, 0}}});  // it only rests there, and trembles
  Lift(other);
  EXPECT_TRUE(trajectory.dotsParent->IsActive());
  Lift(finger);
  EXPECT_FALSE(trajectory.dotsParent->IsActive());

  for (int i = 0; i < 8; ++i) {
    Wait(trajectory.dotSpacing);
    EXPECT_LT(Distance(Where("ball"), trajectory.dotsList[i]->Position().XY()), 0.3f) << "dot " << i;
  }
  EXPECT_GT(Distance(Where("ball"), Where("spot")), 2);
}  // and the child leaves while the ball is in the air

TEST_F(FriendshipFootballTest, CanBeLeftBetweenTwoRounds) {
  Speak("de", "friendship", 2);
  Begin();
  Kick(kGood);
  WaitUntil([&] { return Object("cover").Get<Sprite>()->Alpha() > 0.5f; });
  Picture("covered");
  EXPECT_EQ(spoken, (Names{"intro", "task", "first-goal"}));
}  // and the child leaves between two rounds

}  // namespace
}  // namespace friendship::game2
