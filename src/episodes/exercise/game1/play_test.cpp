#include "play_test.h"

#include "episodes/exercise/game1/maze_walk.h"

namespace exercise::game1 {
namespace {

class ExerciseGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/exercise/game1/scene");
    game_ = Get<ExerciseGame1>("game");
  }
  Vec2 Friends() { return Object("friends").Position().XY(); }
  bool Do(const char* move) { return Get<Actor>("friends/pexo").Playing(1)->name == move; }
  std::vector<Vec2> WayOut() {
    const auto cell = game_->FindCellWithHero();
    game_->GetPathToTarget(cell->x, cell->y);
    std::vector<Vec2> way;
    for (const auto& next : game_->pathStack) way.push_back(next->Object().Position().XY());
    return way;
  }
  Ref<ExerciseGame1> game_;
};

TEST_F(ExerciseGame1Test, FriendsAreLedThroughTheMaze) {
  Begin();
  Picture("start");
  const Vec2 first = game_->EnterCell()->Object().Position().XY();
  const int early = Press("zaf");
  Wait(0.9f);
  EXPECT_LT(Friends().x, first.x) << "they run in by themselves";
  Lift(early);
  WaitUntil([&] { return game_->hasGameStarted; }, 1);
  EXPECT_EQ(Friends(), first);

  WaitUntil([&] { return spoken == Names{"intro", "task"}; });
  Picture("task");
  const auto way = WayOut();
  const int finger = Press(way[0]);
  for (std::size_t i = 1; i + 1 < way.size(); ++i) {
    Move(finger, way[i]);
    EXPECT_TRUE(Do("run"));
    WaitUntil([&] { return Do("idle"); }, 5);
    EXPECT_LT(Distance(Friends(), way[i]), 0.3f);
  }
  Picture("on-the-way");
  EXPECT_FALSE(game_->hasGameEnd);
  Move(finger, "zaf");
  WaitUntil([&] { return game_->hasGameEnd; }, 5);
  Wait(1.5f);
  Picture("there");
  EXPECT_LT(Distance(Friends(), game_->ExitCell()->Object().Position().XY()), 0.01f);
  EXPECT_TRUE(Do("fun"));
  Move(finger, way[0]);
  EXPECT_TRUE(Do("fun")) << "nobody leads them any more";
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(ExerciseGame1Test, FastFriendsAreNotSentOffAgain) {
  Begin();
  Get<WalkAgent>("friends").speed = 30;
  WaitUntil([&] { return game_->hasGameStarted; });
  Press("zaf");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "outro"}));
}

TEST_F(ExerciseGame1Test, HedgesAndFingersStopThem) {
  Begin();
  WaitUntil([&] { return game_->hasGameStarted; });
  const Vec2 start = Friends();

  int finger = Press(start - Vec2{1, 0});  // back where they came from: it only looks open
  Wait(1);
  EXPECT_LT(Distance(Friends(), start), 0.5f);
  EXPECT_LT(Object("friends/pexo").Scale().x, 0) << "they look where they want to go";
  Picture("stopped");
  Lift(finger);
  finger = Press(Friends() + Vec2{0.3f, 0});
  world.Step(0.2);  // one long frame, and they are there
  EXPECT_GT(Object("friends/pexo").Scale().x, 0);
  Lift(finger);

  finger = Press("zaf");
  Wait(0.5f);
  EXPECT_GT(Object("friends/pexo").Scale().x, 0);
  EXPECT_TRUE(Do("run"));
  const int second = Press(Vec2{0, 4.7f});  // the last finger leads, and this one points at the meadow
  Wait(0.1f);
  EXPECT_TRUE(Do("idle"));
  const Vec2 here = Friends();
  Lift(second);
  Wait(0.5f);
  EXPECT_EQ(Friends(), here);
}

TEST_F(ExerciseGame1Test, StarsShowTheWayToAnIdleChild) {
  Speak("de", "exercise", 1);
  Begin();
  auto& stars = Get<ParticleSprite>("trail").emitter;
  WaitUntil([&] { return stars.IsEmitting(); }, 10);
  EXPECT_NEAR(Time(), 1 + 8 + 0.6, 0.1);
  const auto way = WayOut();
  Wait(1);
  Picture("hint");
  WaitUntil([&] { return !stars.IsEmitting(); });
  EXPECT_LT(Distance(Object("trail").Position().XY(), way.back()), 0.01f);

  WaitUntil([&] { return stars.IsEmitting(); }, 9);
  const int finger = Press(way[0]);
  EXPECT_FALSE(stars.IsPlaying());
  Lift(finger);
}  // and leaves

// Of many mazes each has one way between any two cells, so that one wall less than there are cells is open.
TEST_F(ExerciseGame1Test, EveryMazeHasOneWay) {
  for (const unsigned seed : {1, 2, 3, 4, 5, 6, 7, 8}) {
    world.Random().seed(seed);
    Begin();
    std::size_t open = 0;
    for (const auto& cell : game_->cells)
      for (const auto side : {MazeCell::Right, MazeCell::Bottom}) open += !cell->Wall(side)->IsActive();
    EXPECT_EQ(open, game_->cells.size() - 1 + 1) << "and the way out";
    game_->GetPathToTarget();
    ASSERT_FALSE(game_->pathStack.empty());
    EXPECT_EQ(game_->pathStack.front(), game_->EnterCell());
    EXPECT_EQ(game_->pathStack.back(), game_->ExitCell());
    game_->GetPathToTarget(game_->ExitCell()->x, game_->ExitCell()->y);
    EXPECT_TRUE(game_->pathStack.empty());
    Leave();
  }
}

}  // namespace
}  // namespace exercise::game1
