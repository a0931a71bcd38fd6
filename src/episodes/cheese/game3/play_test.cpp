#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "episodes/cheese/game3/game.h"

namespace cheese::game3 {
namespace {
using namespace minigame;

class CheeseGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/cheese/game3/scene"); }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(1.3f);
  }
  float Blur() { return Get<Sprite>("screen/blur").blur; }
  Vec2 From(const std::string& stage, float x) { return Object(stage + "/path").Position().XY() + Vec2{x, 0}; }
};

TEST_F(CheeseGame3Test, SomebodyLivesInTheCheese) {
  Begin();
  WaitFor("task-1");
  Picture("red");
  Tap("game/2/button");  // not its turn
  const auto& glow = Get<Sprite>("game/1/button/glow");
  WaitUntil([&] { return glow.Alpha() == 1; }, 8);
  Picture("hint");
  Tap("game/1/button");
  Tap("game/1/button");
  WaitFor("outro-1");
  Picture("on");
  WaitFor("task-2");
  Tap("game/2/button");
  WaitFor("outro-2");
  Picture("cheese");

  WaitFor("task-3");
  const int finger = Press("game/3/button");
  Move(finger, From("game/3", 1.6f));
  EXPECT_NEAR(Blur(), 15, 1);
  EXPECT_NEAR(Object("screen/1-room").Scale().x, 4.5f, 0.3f);
  Picture("zoom");
  Move(finger, From("game/3", 0));
  EXPECT_EQ(Blur(), 0) << "and back again";
  Move(finger, From("game/3", 5));
  Lift(finger);
  WaitFor("outro-3");
  Picture("blurred");

  WaitForLine("task-4");
  const int early = Press("game/4/button");  // it can't be moved yet
  Wait(1.3f);
  Move(early, From("game/4", 2.4f));
  Lift(early);
  EXPECT_NEAR(Blur(), 7.5f, 1);
  Picture("nearly");
  WaitForHint(6);
  EXPECT_NEAR(Object("hint").Position().x, Object("game/4/button").Position().x, 0.3f)
      << "from where the slider is now";
  Drag("game/4/button", From("game/4", 3.1f));
  WaitFor("outro-4");
  Picture("found");
  EXPECT_EQ(Blur(), 0);
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(Get<CheeseGame3>("game").character->Playing(1)->name, "idle") << "it has danced once";
  EXPECT_EQ(spoken.size(), 12u);
}

}  // namespace
}  // namespace cheese::game3
