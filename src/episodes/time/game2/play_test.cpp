#include "play_test.h"

#include "episodes/time/game2/arrow.h"

namespace sport_time::game2 {
namespace {
using namespace minigame;

class TimeGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/time/game2/scene"); }
  float Angle() {
    const float angle = Object("game/panel/pivot").Angle();
    return angle > 180 ? angle - 360 : angle;
  }
  bool IsThere(const std::string& star) { return Object("progress/stars/" + star).IsActive(); }
  void WaitForPanel() {
    WaitUntil([&] { return Object("game/panel").IsActive(); });
    Wait(2.2f);
  }
  void Kick(float least, float most) {
    WaitForPanel();
    WaitUntil([&] { return Angle() > least && Angle() < most; });
    Tap("game/panel/ball");
  }
};

TEST_F(TimeGame2Test, ThreeGoalsWin) {
  Begin();
  WaitForPanel();
  Picture("aims");
  Kick(25, 41);  // too weak
  Wait(2.7f);
  Picture("weak");
  Kick(-51, -30);  // over the goal
  EXPECT_FALSE(IsThere("1"));
  for (const char* star : {"1", "2", "3"}) {
    Kick(-15, 10);
    Tap("game/panel/ball");
    Wait(1.8f);
    Picture(std::string("goal-") + star);
    EXPECT_EQ(finished, 0);
    WaitUntil([&] { return IsThere(star); }, 10);
  }
  Wait(1);
  Picture("won");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "again", "task", "again", "task", "first", "second", "third"}));
}

TEST_F(TimeGame2Test, TheArrowKnowsItsParts) {
  Open("episodes/time/game2/scene");
  const Ref<SceneObject> pivot = MakeObject("pivot");
  TimeGame2Arrow arrow(pivot, 40, 0, -50);
  for (const auto& [angle, kick] : {std::pair{19.9f, Kick::RightKick},
                                    {20.1f, Kick::WeakKick},
                                    {-24.9f, Kick::RightKick},
                                    {-25.1f, Kick::StrongKick}}) {
    pivot->SetAngle(angle);
    EXPECT_EQ(arrow.ArrowMoveCommand(false), kick) << angle;
  }
}

TEST_F(TimeGame2Test, CanBeLeftBeforeTheBallFlies) {
  Speak("de", "time", 2);
  Begin();
  Kick(-15, 10);
}  // and the child leaves

}  // namespace
}  // namespace sport_time::game2
