#include "play_test.h"

#include "episodes/autumn/game3/game.h"
#include "episodes/autumn/game3/hero.h"

namespace autumn::game3 {
namespace {

class AutumnGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/autumn/game3/scene");
    game_ = Get<AutumnGame3>("game");
  }
  Vec2 Pexo() { return Object("pexo").Position().XY(); }
  bool Do(const char* move) { return Get<Actor>("pexo/rig").Playing(1)->name == move; }
  std::vector<Vec2> WayOut() {
    game_->GetPathToTarget();
    std::vector<Vec2> way;
    for (const auto& next : game_->pathStack) way.push_back(next->Object().Position().XY());
    return way;
  }
  Ref<AutumnGame3> game_;
};

TEST_F(AutumnGame3Test, PexoIsLedToTheLeaves) {
  Begin();
  const int finger = Press("pile");  // too early
  WaitUntil([&] { return game_->hasGameStarted; });
  const auto way = WayOut();
  Wait(0.3f);
  EXPECT_LT(Distance(Pexo(), way[0]), 0.01f) << "he still tells what it is about";
  WaitUntil([&] { return spoken == Names{"intro", "round_1_task"}; });
  Picture("task");

  for (std::size_t i = 1; i < way.size(); ++i) {
    Move(finger, way[i]);
    WaitUntil([&] { return game_->hasGameEnd || Do("idle"); }, 5);
    for (int frame = 0; frame < 5; ++frame) {
      Wait(0.02f);
      EXPECT_TRUE(game_->hasGameEnd || Do("idle")) << "the finger rests, and so does he";
    }
  }
  Picture("on-the-way");
  Move(finger, "pile");
  WaitUntil([&] { return game_->hasGameEnd; }, 5);
  Wait(1.5f);
  Picture("there");
  EXPECT_TRUE(Do("happy2"));
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "round_1_task", "round_1_outro"}));
}

TEST_F(AutumnGame3Test, TheLastFingerLeadsAndStarsHelp) {
  Speak("de", "autumn", 3);
  Begin();
  WaitUntil([&] { return game_->hasGameStarted; });
  auto& stars = Get<ParticleSprite>("trail").emitter;
  WaitUntil([&] { return stars.IsEmitting(); }, 9);  // since he stands, whatever is still said
  const auto way = WayOut();
  const int first = Press(way[1]), second = Press(way[0]);
  EXPECT_FALSE(stars.IsPlaying());
  Wait(0.5f);
  Lift(first);
  Wait(0.5f);
  EXPECT_LT(Distance(Pexo(), way[0]), 0.3f);
  Lift(second);
}  // and leaves

TEST_F(AutumnGame3Test, TheOtherHeroWalksStraightAndIsStopped) {
  Begin();
  Get<BoxCollider>("ground").SetOn(false);
  SceneObject& place = MakeObject("hero");
  auto& hero = place.Add<AutumnGame3Hero>();
  hero.rig = place.Add<Actor>();
  place.Add<BoxCollider>().SetSize({0.5f, 0.5f});
  auto& body = place.Add<Body>();
  body.kind = BodyKind::Falling;
  body.gravityScale = 0;
  SceneObject& wall = MakeObject("wall");
  wall.SetPosition(Vec2{-2, 0});
  wall.Add<BoxCollider>().SetSize({0.5f, 3});
  wall.Add<Body>().kind = BodyKind::Fixed;

  hero.StartMove({2, 1});
  Wait(0.3f);
  EXPECT_TRUE(hero.isMoved);
  WaitUntil([&] { return !hero.isMoved; }, 3);
  EXPECT_LT(Distance(place.Position().XY(), {2, 1}), 0.2f);
  hero.StartMove({-4, 1});
  Wait(4);
  EXPECT_GT(place.Position().x, -1.6f);
  hero.StopMove();
  EXPECT_EQ(hero.rig->Playing(1)->name, "idle");
}

}  // namespace
}  // namespace autumn::game3
