#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace cheese::game2 {
namespace {
using namespace minigame;

class CheeseGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/cheese/game2/scene");
    WaitUntil([&] { return Get<Sprite>("truck/places/flask-can").Alpha() == 1; });
  }
  void Load(const std::string& item) {
    Drag("game/items/" + item, "truck/places/" + item);
    Wait(0.5f);
    EXPECT_FALSE(Exists("game/items/" + item)) << "it rides on the truck";
  }
};

TEST_F(CheeseGame2Test, AllMilkIsLoaded) {
  Begin();
  Picture("task");
  WaitForHint(8.5f);

  const Vec2 home = Object("game/items/flask-jug").Position().XY();
  Drag("game/items/flask-jug", "truck/places/flask-tall");
  Wait(0.2f);
  EXPECT_NE(Object("game/items/flask-jug").Angle(), 0) << "it shakes its head";
  Wait(2);
  EXPECT_EQ(Object("game/items/flask-jug").Position().XY(), home);

  Drag("game/items/flask-jug", "truck/places/flask-tall");
  Wait(0.05f);
  const int quick = Press("game/items/flask-jug");
  Move(quick, "truck/places/flask-jug", 0);
  Lift(quick);
  Wait(0.5f);
  EXPECT_EQ(Object("truck/flask-jug").Angle(), 0) << "caught while it shakes, and put at once: it stands upright";
  EXPECT_EQ(Object("truck/flask-jug").Scale().x, 1);
  Load("flask-can");  // quicker than the voice
  Picture("two");
  Wait(4);
  const int finger = Press("truck/flask-jug");
  Move(finger, Vec2{0, -3});
  Lift(finger);
  EXPECT_GT(Object("truck/flask-jug").Position().y, 0) << "it stays where it is";
  for (const char* item : {"flask-round", "flask-cone"}) {
    Load(item);
    Wait(4);
  }
  Load("flask-tall");
  WaitForLine("outro");
  Wait(1.6f);
  Picture("away");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "fits", "well-done", "look", "right-place", "two-left", "almost",
                           "last-one", "all", "outro"}));
}

}  // namespace
}  // namespace cheese::game2
