#include "play_test.h"

#include "episodes/pillow/game2/game.h"

namespace pillow::game2 {
namespace {

class PillowGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/pillow/game2/scene");
    WaitFor("trousers");
  }
  PillowGame2GameController& game() { return Get<PillowGame2GameController>("game"); }
  void WaitFor(const std::string& item) {
    WaitUntil([&] { return Object("items/" + item).IsActive() && game().isOpen; });
    Wait(0.8f);
  }
};

TEST_F(PillowGame2Test, PexoDressesForTheRain) {
  Begin();
  Picture("start");
  for (const char* item : {"trousers", "shirt", "hat", "gloves", "coat"}) {
    WaitFor(item);
    Picture(item);
    if (item == std::string("hat"))  // by the tip of its brim, onto the top of his head
      Drag(Object("items/hat").Position() + Vec3{1.3f, -0.1f, 0}, Vec2{-1.9f, 2.3f});
    else Drag("items/" + std::string(item), "pexo/area");
  }
  Wait(3);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "praise-1", "praise-2", "praise-3", "praise-4", "praise-5", "outro"}));
}

TEST_F(PillowGame2Test, SummerClothesGoBackToTheShelf) {
  Speak("de", "pillow", 2);
  Begin();
  const Vec2 home = Object("items/ring-buoy").Position().XY();
  for (int i = 0; i < 3; ++i) {
    Drag("items/ring-buoy", "pexo/area");
    Wait(0.1f);
    if (i == 0) Picture("wrong");
    Wait(1.5f);
    EXPECT_LT(Distance(Object("items/ring-buoy").Position().XY(), home), 0.01f);
  }
  EXPECT_EQ(spoken, (Names{"intro", "task", "task"}));
  Drag("items/trousers", Vec2{1.5f, -3});  // beside him
  Wait(1);
  EXPECT_EQ(game().PlacedCount(), 0);

  WaitForHint(11);
  EXPECT_LT(Distance(Object("hint").Position().XY(), Object("items/trousers").Position().XY()), 0.5f);
  Tap("pexo");
  EXPECT_FALSE(Get<Sprite>("hint/hand").IsWorking());
}

}  // namespace
}  // namespace pillow::game2
