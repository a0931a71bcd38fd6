#include "play_test.h"

#include "engine/scene/camera.h"
#include "episodes/candict/game3/game.h"

namespace candict::game3 {
namespace {

class CandictGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/candict/game3/scene");
    game_ = Get<CandictGame3>("game");
  }
  Vec2 Pexo() { return Object("pexo").Position().XY(); }
  std::ptrdiff_t Taken() {
    return std::ranges::count_if(game_->candies, [](const auto& candy) { return candy->tag == "object-installed"; });
  }
  Ref<CandictGame3> game_;
};

TEST_F(CandictGame3Test, SweetsShowTheWayToThePicnic) {
  Begin();
  const auto way = game_->candies;
  ASSERT_GE(way.size(), 5u);
  Wait(0.5f);
  Picture("start");
  const int early = Press("picnic");
  WaitUntil([&] { return game_->hasGameStarted; });
  EXPECT_LT(Distance(Pexo(), way[0]->Position().XY()), 0.01f) << "he has come by himself";
  EXPECT_EQ(Taken(), 1);
  Lift(early);
  Picture("task");

  const int finger = Press(way[0]);
  for (std::size_t i = 1; i < way.size(); ++i) {
    const Vec2 next = way[i]->Position().XY();
    Move(finger, next);
    WaitUntil([&] { return game_->hasGameEnd || Distance(Pexo(), next) < 0.3f; }, 5);
    if (i == way.size() / 2) Picture("on-the-way");
  }
  EXPECT_EQ(Taken(), std::ssize(way));
  Move(finger, "picnic");
  WaitUntil([&] { return game_->hasGameEnd; }, 5);
  Wait(1.5f);
  Picture("there");
  EXPECT_EQ(Get<Actor>("pexo/rig").Playing(1)->name, "happy");
  EXPECT_LT(Get<Camera>("camera").size, 4) << "the two are seen from near";
  EXPECT_LT(Distance(Pexo(), Object("picnic").Position().XY()), 0.01f);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(CandictGame3Test, ALiftedFingerStopsHimAndStarsShowTheWay) {
  Speak("de", "candict", 3);
  Begin();
  WaitUntil([&] { return game_->hasGameStarted; });
  const int finger = Press(game_->candies[1]);
  Wait(0.3f);
  Lift(finger);
  Wait(0.1f);
  const Vec2 here = Pexo();
  Wait(1);
  EXPECT_EQ(Pexo(), here);
  auto& stars = Get<ParticleSprite>("trail").emitter;
  WaitUntil([&] { return stars.IsEmitting(); }, 9);
}  // and leaves

}  // namespace
}  // namespace candict::game3
