/*
 * Plays the maze scene by tapping its pieces, and checks where the ant stands, which lines were
 * spoken and when the game is over. Begin opens the scene and returns once the camera takes taps
 * and the pieces have turned away; TurnRight then taps a piece until it is right. The last test
 * plays nothing: it draws paths from the generator with the scene's own settings and checks their
 * shape.
 */
#include "play_test.h"

#include <cmath>

#include "app/minigame/silence.h"
#include "episodes/ants/game2/game.h"

namespace ants::game2 {
namespace {

class AntsGame2Test : public PlayTest {
 protected:
  void Begin(ClipPtr intro = nullptr) {
    Open("episodes/ants/game2/scene");
    if (intro) Get<GameController>("game")._gameVoices.Intro = intro;
    WaitUntil([&] { return Get<PhysicsRaycaster>("camera").IsOn() && Pieces().size() > 2; });
    Wait(0.3f);  // the pieces have turned away
  }
  std::vector<Ref<MazeItemView>> Pieces() { return Object("maze").GetBelow<MazeItemView>(); }
  void TurnRight(Ref<MazeItemView> piece) {
    // A tap is a quarter turn, so three taps at most are needed, and a piece that is already right
    // gets none. The wait lets a turn end before the next look.
    while (!piece->IsCorrectRotation()) {
      Tap(piece->Object());
      Wait(0.3f);
    }
  }
  Vec2 Ant() { return Object("ant").Position().XY(); }
  static Vec2 PlaceOf(Ref<MazeItemView> piece) { return piece->Object().Position().XY(); }
};

TEST_F(AntsGame2Test, TheAntComesHomeWhenThePathIsWhole) {
  Open("episodes/ants/game2/scene");
  Wait(1);
  Picture("whole");
  WaitUntil([&] { return Get<PhysicsRaycaster>("camera").IsOn(); });
  Wait(0.3f);
  const auto pieces = Pieces();
  // The first and the last piece are left out: only those between them must have been turned away.
  for (std::size_t i = 1; i + 1 < pieces.size(); ++i) EXPECT_FALSE(pieces[i]->IsCorrectRotation()) << i;
  WaitUntil([&] { return spoken.size() == 2; });
  Picture("task");

  // Piece 2 is put right while piece 1 still breaks the path, so the ant must stay where she is.
  TurnRight(pieces[2]);
  Wait(1);
  EXPECT_EQ(Ant(), PlaceOf(pieces[0])) << "the first piece is still wrong";
  TurnRight(pieces[1]);
  Wait(0.4f);
  Picture("walks");
  Wait(2);
  EXPECT_EQ(Ant(), PlaceOf(pieces[2]));
  EXPECT_TRUE(pieces[1]->IsCompleted()) << "the ground below it stays";

  for (const auto& piece : pieces) TurnRight(piece);
  WaitUntil([&] { return spoken.size() == 3; });
  const auto& ant = Get<Actor>("ant/figure");
  EXPECT_NE(Ant(), PlaceOf(pieces.back()));
  EXPECT_EQ(ant.Playing(0)->name, "run") << "she cheers when she is there";
  Wait(1);
  Picture("home");
  EXPECT_EQ(ant.Playing(0)->name, "fun");
  EXPECT_EQ(Ant(), PlaceOf(pieces.back()));
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(AntsGame2Test, QuickTapsAreWholeQuartersAndTheHandHelps) {
  Speak("de", "ants", 2);
  Begin();
  const auto piece = Pieces()[3];
  const float before = piece->Object().Angle();
  for (int i = 0; i < 5; ++i) Tap(piece->Object());
  Wait(1);
  // Each tap takes off 90 degrees. From 90, five taps lead to -360, which is the same as 0; the
  // remainder makes such whole turns count as no difference.
  EXPECT_NEAR(std::remainder(before - 5 * 90 - piece->Object().Angle(), 360), 0, 0.01f);

  TurnRight(Pieces()[1]);
  WaitForHint(10);
  Picture("hint");
  EXPECT_LT(Distance(Object("hint").Position().XY(), PlaceOf(Pieces()[2])), 0.1f);
}  // and leave

TEST_F(AntsGame2Test, AQuickChildIsNotToldWhatToDo) {
  Begin(SilentClip("intro", 20));
  auto pieces = Pieces();
  // The last piece that needs turning is held back, so that the path stays broken until late in
  // the 20-second intro.
  const auto last = pieces[pieces.size() - 2];
  std::erase(pieces, last);
  for (const auto& piece : pieces) TurnRight(piece);
  WaitUntil([&] { return world.Time() > 18.9; });
  TurnRight(last);  // the ant is still on her way when the intro ends
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "outro"}));
}

// Each path is short enough, and a chain of neighbours from corner to corner that visits no cell twice.
TEST_F(AntsGame2Test, EveryPathLeadsHome) {
  Begin();
  const GameController& game = Get<GameController>("game");
  const MazeGenerator generator(game._mazeGenerationSettings, game._mazeItemSettings);
  for (int i = 0; i < 200; ++i) {
    const auto path = generator.GenerateRandomPath().Items;
    // Eleven cells at most; the shortest way from (0,0) to (3,3) has seven.
    ASSERT_LT(path.size(), 12u);
    ASSERT_EQ(path.front().Position, (Cell{0, 0}));
    ASSERT_EQ(path.back().Position, (Cell{3, 3}));
    for (std::size_t a = 0; a < path.size(); ++a)
      for (std::size_t b = 0; b < a; ++b) {
        const Cell one = path[a].Position, other = path[b].Position;
        const int apart = std::abs(one.x - other.x) + std::abs(one.y - other.y);
        // Cells that follow each other must be one step apart, such as (1,0) and (1,1). Any other
        // two only have to differ, so a path may run beside itself.
        ASSERT_TRUE(a == b + 1 ? apart == 1 : apart > 0);
      }
  }
}

}  // namespace
}  // namespace ants::game2
