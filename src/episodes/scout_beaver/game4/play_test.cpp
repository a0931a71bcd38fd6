#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace scout_beaver::game4 {
namespace {
using namespace minigame;

class ScoutBeaverGame4Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/scout_beaver/game4/scene"); }
  void WaitForSaw(float x) {
    const auto& saw = Object("trunk/star");
    WaitUntil([&] { return saw.Position().XY() == Vec2{x, 0.1f} && saw.Get<Sprite>()->Alpha() == 1; });
    Wait(0.5f);
  }
  void Saw(float x) {
    WaitForSaw(x);
    Drag("trunk/star", Vec2{x + 3, -3.25f}, 0.3f);
  }
};

TEST_F(ScoutBeaverGame4Test, WoodIsSawnAndVegetablesGoOntoAStick) {
  Begin();
  WaitForSaw(-1.3f);
  Picture("saw");
  Drag("trunk/star", Vec2{-1, -1.6f});  // let go half way: it goes back up
  WaitForHint(10);
  WaitForSaw(-1.3f);
  const int finger = Press("trunk/star");
  Move(finger, Vec2{-1.3f, -3.8f}, 1);
  Wait(0.2f);
  Picture("cut");
  WaitForSaw(2);
  Move(finger, Vec2{-1, -3});  // never lifted
  EXPECT_NEAR(Object("trunk/star").Position().y, 0.1f, 0.01f) << "the next cut is made by a new touch";
  Lift(finger);
  Saw(2);
  Wait(1);
  Picture("sawn");
  WaitForLine("wood-outro");
  EXPECT_EQ(Get<Sprite>("trunk/log-1").Alpha(), 0) << "they are on the fire by then";
  WaitForLine("meal-task");
  WaitForHint(8.5f);
  Picture("meal");
  Drag("meal/plashka/onion", "meal/stick/tomato");
  Wait(1.5f);
  for (const char* one : {"tomato", "onion", "mushroom", "pepper"}) {
    EXPECT_EQ(finished, 0);
    Drag(std::string("meal/plashka/") + one, std::string("meal/stick/") + one);
    Wait(1.8f);
  }
  Picture("done");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"wood", "wood-task", "wood-task", "wood-outro", "meal", "meal-task", "outro"}));
}

}  // namespace
}  // namespace scout_beaver::game4
