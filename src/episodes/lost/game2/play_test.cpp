#include "play_test.h"

#include "episodes/lost/game2/game.h"

namespace lost::game2 {
namespace {

class LostGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/lost/game2/scene"); }
  LostGame2& game() { return Get<LostGame2>("game"); }
  void WaitForTurn() {
    WaitUntil([&] { return game().isOpen; });
  }
  void Mend(std::size_t index) {
    const auto cell = game()._path[index];
    for (int taps = 0; !cell->IsReady; ++taps) {
      ASSERT_LT(taps, 4);
      WaitForTurn();
      Tap(cell->Object().Position().XY() + Vec2{-1.1f, 1.1f});  // beside the friends
      Wait(0.3f);
    }
  }
};

TEST_F(LostGame2Test, TheFriendsHopToPexo) {
  Begin();
  Wait(1);
  Picture("start");
  WaitUntil([&] { return game()._path.back()->RoadSprite->Object().IsActive(); });
  Wait(0.3f);
  Picture("road");
  WaitForTurn();
  Picture("mixed-up");
  const std::size_t last = game()._path.size() - 1;
  Mend(2);  // it waits for the first one
  Wait(2);
  EXPECT_EQ(Object("ravina").Parent(), Ref<SceneObject>(game()._path[0]->Object()));
  Mend(1);
  Wait(5);
  EXPECT_EQ(Object("ravina").Parent(), Ref<SceneObject>(game()._path[2]->Object()));
  Picture("hopped");
  for (std::size_t i = 3; i < last; ++i) Mend(i);
  EXPECT_EQ(finished, 0);
  WaitForLine("outro");
  Wait(0.5f);
  Picture("together");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "half", "outro"}));
}

TEST_F(LostGame2Test, AFriendTellsWhatIsWrongAndAnIdleChildIsShownATile) {
  Speak("de", "lost", 2);
  Begin();
  WaitForTurn();
  Tap(Object("pexo").Position().XY() + Vec2{0, 1.5f});  // his forehead
  Tap("zumel");
  EXPECT_EQ(spoken.back(), "pexo");
  EXPECT_EQ(spoken.size(), 3u);
  WaitForHint(10);
  Picture("hint");
}  // and the child leaves

// Each tile joins its neighbours, whatever road comes out.
TEST_F(LostGame2Test, EveryRoadIsWhole) {
  Begin();
  const LostGame2& map = game();
  std::size_t shortest = 99, longest = 0;
  for (int road = 0; road < 300; ++road) {
    LostGame2GeneratePath generator(
        {map._row1ListCells, map._row2ListCells, map._row3ListCells, map._row4ListCells, map._row5ListCells});
    generator.StartSettings();
    const CellList path = generator.GeneratePath();
    shortest = std::min(shortest, path.size());
    longest = std::max(longest, path.size());
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
      const Vec2 step = path[i + 1]->Object().Position().XY() - path[i]->Object().Position().XY();
      const int rows = LostGame2GeneratePath::NextIndex(path[i]->CellType);
      EXPECT_NEAR(step.x, rows == 0 ? 2.64f : 0, 0.01f);
      EXPECT_NEAR(step.y, -2.64f * static_cast<float>(rows), 0.01f);
    }
  }
  EXPECT_EQ(shortest, 7u);  // it has to bend in two columns
  EXPECT_EQ(longest, 11u);
}

}  // namespace
}  // namespace lost::game2
