#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace scout_beaver::game3 {
namespace {
using namespace minigame;

class ScoutBeaverGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/scout_beaver/game3/scene"); }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(0.6f);
  }
  void Bring(const std::string& picture, const std::string& thing, int times) {
    for (int i = 0; i < times; ++i) {
      Drag(picture + "/items/" + thing, picture + "/slots/" + thing);
      Wait(0.3f);
    }
  }
  int On(const std::string& slot) { return Object(slot).ChildCount(); }
};

TEST_F(ScoutBeaverGame3Test, TwoSumsAreFilled) {
  Begin();
  WaitUntil([&] { return Object("game-1/items/brown-mushroom").IsActive(); });
  Wait(0.3f);
  const int early = Press("game-1/items/brown-mushroom");  // while it still comes in
  WaitFor("three-task");
  Picture("three");
  WaitForHint(9);
  Move(early, "game-1/slots/brown-mushroom");
  Lift(early);
  Drag("game-1/items/brown-mushroom", "game-1/slots/strawberry");  // it drops
  Tap("game-1/slots/brown-mushroom/brown-mushroom");
  EXPECT_EQ(On("game-1/slots/brown-mushroom"), 3) << "no second one comes out of it";
  Bring("game-1", "brown-mushroom", 2);  // one more than there is room for
  EXPECT_EQ(On("game-1/slots/brown-mushroom"), 4);
  Picture("half");
  Bring("game-1", "strawberry", 1);
  WaitUntil([&] { return Object("game-1/final").Position().y < 2; });
  Wait(0.4f);
  Picture("sum");
  WaitFor("three-sum");
  Picture("answer");
  WaitFor("five-task");
  Picture("five");
  EXPECT_EQ(finished, 0);
  Bring("game-2", "red-apple", 3);
  Bring("game-2", "pear", 2);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "three-look", "three-task", "three-done", "three-sum", "five-look", "five-task",
                           "five-done", "five-sum"}));
  EXPECT_EQ(started, 1);
}

}  // namespace
}  // namespace scout_beaver::game3
