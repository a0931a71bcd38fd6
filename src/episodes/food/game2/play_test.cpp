#include "play_test.h"

#include "episodes/food/game2/tray.h"

namespace food::game2 {
namespace {

class FoodGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/food/game2/scene"); }
  void WaitForRound(const std::string& food) {
    WaitUntil([&] { return Object("foods/" + food).IsActive() && Get<FoodGame2Mini1>("lunch").isOpen; });
  }
  void FillTheTray() {
    for (const char* food : {"red-apple", "carrot", "bread", "broccoli", "glass-of-milk"}) {
      WaitForRound(food);
      Picture(food);
      Drag(std::string("foods/") + food, "tray");
    }
  }
  void WaitForBurger() {
    WaitUntil([&] { return Object("burger").IsActive() && Get<FoodGame2Mini2>("burger").isOpen; });
  }
  void PutOn(const std::string& part) {
    Drag("items/" + part, "board");
    Wait(1.3f);
  }
};

TEST_F(FoodGame2Test, LunchAndABurger) {
  Begin();
  WaitForRound("red-apple");
  const Vec2 home = Object("foods/lollipop").Position().XY();
  EXPECT_EQ(home.x, Object("lunch/places/2").Position().x) << "each has its own place";
  Drag("foods/lollipop", "tray");
  Picture("wrong");
  Drag("foods/red-apple", Vec2{-5, 0});  // not on the tray
  Wait(2);
  EXPECT_EQ(Object("foods/lollipop").Position().XY(), home);
  FillTheTray();
  Wait(1.2f);
  Picture("full-tray");

  WaitUntil([&] { return Object("burger").IsActive(); });
  Wait(7.2f);
  Picture("whole-burger");
  WaitForBurger();
  Picture("burger");
  PutOn("bun-top");  // not yet
  EXPECT_FALSE(Get<FoodGame2Mini2>("burger").IsPlaced(Object("items/bun-top")));
  for (const char* part : {"tomato", "patty", "cucumber"}) PutOn(part);
  Picture("without-salad");
  EXPECT_EQ(finished, 0);
  Drag("items/salad", Vec2{0.4f, -0.8f});  // on top of the others
  Wait(3.8f);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "eaten", "burger", "put", "put", "put", "put", "put", "burger-done", "outro"}));
}

TEST_F(FoodGame2Test, AnIdleChildIsShownTheWay) {
  Speak("de", "food", 2);
  Begin();
  WaitForRound("red-apple");
  const int finger = Press("foods/red-apple");
  WaitForHint(20);  // also for who holds it still
  Wait(0.8f);
  Picture("hint");
  Lift(finger);
  FillTheTray();
  WaitForBurger();
  WaitForHint(20);
  Wait(1);
  Picture("burger-hint");
}  // and the child leaves

}  // namespace
}  // namespace food::game2
