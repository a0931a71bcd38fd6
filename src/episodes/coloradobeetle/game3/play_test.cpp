#include "play_test.h"

#include "episodes/coloradobeetle/game3/game.h"

namespace coloradobeetle::game3 {
namespace {

class ColoradoBeetleGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/coloradobeetle/game3/scene");
    Wait(0.5f);
  }
  void Rub(float from, float to) {
    for (float y = from; y > to; y -= 0.8f) {
      const int finger = Press(Vec2{-3.2f, y});  // beside the board
      Move(finger, Vec2{5.6f, y}, 0.6f);
      if (y == from) Picture("peel");
      Lift(finger);
    }
  }
  void Peel() {
    Rub(0, -3);
    Drag(Vec2{-3.2f, -3.2f}, Vec2{5.6f, -3.2f}, 0.01f);  // from one frame to the next
    WaitUntil([&] { return Object("stages/2").IsActive(); });
    Wait(0.5f);
  }
  void Cut(const std::string& view) {
    Drag("views/" + view + "/knife", Vec2{-3, -1.8f}, 0.6f);  // its tip comes to the potato's edge
    Wait(0.4f);
    Picture("cut-" + view);
  }
};

TEST_F(ColoradoBeetleGame3Test, APotatoBecomesCrisps) {
  Begin();
  Picture("start");
  Peel();
  WaitForLine("cut");
  Picture("line");
  for (const char* view : {"1", "2", "3"}) Cut(view);
  WaitForLine("fry");
  Wait(0.6f);
  Picture("slices");
  for (const char* piece : {"1", "2", "3", "4"}) {
    EXPECT_FALSE(Object("stages/4").IsActive());
    Tap(std::string("pieces/") + piece);
    Tap(std::string("pieces/") + piece);
  }
  Wait(3);
  Picture("fries");
  WaitUntil([&] { return Object("stages/4").IsActive(); });
  Wait(5);
  Picture("salt");
  WaitForLine("outro");
  Wait(0.5f);
  Picture("end");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"peel", "cut-intro", "cut", "hot", "fry-intro", "fry", "outro"}));
}

TEST_F(ColoradoBeetleGame3Test, WhoStopsHalfWayIsShownTheRest) {
  Speak("de", "coloradobeetle", 3);
  Begin();
  Rub(0, -1.5f);
  WaitForHint(30);
  Picture("hint");
  Peel();
  const Vec2 start = Object("views/1/knife").Position().XY();
  const int finger = Press("views/1/knife"), second = Press("views/1/potato");
  Move(finger, Vec2{6, 0});
  Lift(finger);
  Lift(second);
  Wait(2);
  EXPECT_NEAR(Distance(Object("views/1/knife").Position().XY(), start), 0, 0.01f) << "it slides back";
  EXPECT_FALSE(Object("views/2").IsActive());
  const int cuts = Press("views/1/knife");
  Move(cuts, Vec2{-3, -1.8f});
  Wait(4);  // the finger stays there
  Lift(cuts);
  WaitForHint(5);
}  // and the child leaves

}  // namespace
}  // namespace coloradobeetle::game3
