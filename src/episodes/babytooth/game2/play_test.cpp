#include "play_test.h"

#include "episodes/babytooth/game2/game.h"
#include "episodes/babytooth/game2/puzzle.h"

namespace babytooth::game2 {
namespace {

class BabyToothGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/babytooth/game2/scene"); }
  std::string Microbe() {  // that looks out now
    for (const char* name : {"green", "pink", "blue", "green-2", "pink-2"}) {
      const auto& object = Object("bakterium/" + std::string(name));
      if (object.IsActive() && std::abs(object.Position().y) < 0.75f && object.Scale().x == 1) return name;
    }
    return {};
  }
  void TapMicrobes() {
    for (int i = 0; i < 5; ++i) {
      WaitUntil([&] { return !Microbe().empty(); });
      Wait(0.5f);
      Tap("bakterium/" + Microbe());
      Wait(0.1f);
    }
  }
  void Brush(int tooth) {
    const std::string name = "tooth/tooth-" + std::to_string(tooth);
    const Vec2 middle = Object(name).Position().XY();
    const int finger = Press(middle);
    for (int i = 0; i < 10 && !Get<BabyToothState>(name).IsClean(); ++i)
      Move(finger, middle + Vec2{i % 2 ? -0.5f : 0.5f, 0.2f}, 0.25f);
    Lift(finger);
    EXPECT_TRUE(Get<BabyToothState>(name).IsClean()) << name;
  }
};

TEST_F(BabyToothGame2Test, TeethAreCleanedAndPutTogether) {
  Begin();
  Wait(2);
  Picture("a-hippo");
  Wait(2);
  Picture("b-into-his-mouth");
  WaitUntil([&] { return !Microbe().empty(); });
  Wait(0.5f);
  Picture("microbe");
  WaitUntil([&] { return Microbe().empty(); }, 5);  // it hides again, and comes back
  TapMicrobes();
  WaitForHint(10);  // it counts while brushing is explained
  Picture("brush");
  Brush(1);
  WaitForHint(4);  // from now on it comes sooner
  Brush(5);
  Picture("brushing");
  for (int tooth : {2, 3, 4, 6, 7, 8}) Brush(tooth);
  Wait(0.5f);
  Picture("clean");
  WaitForLine("puzzle");
  Wait(2);
  Picture("puzzle");

  const Vec2 shelf = Object("parts/middle").Position().XY();
  Drag("parts/middle", "places/root-left");
  Wait(2);
  EXPECT_LT(Distance(Object("parts/middle").Position().XY(), shelf), 0.01f);
  for (const char* part : {"crown-left", "crown-right", "root-left", "root-right", "middle"})
    Drag("parts/" + std::string(part), "places/" + std::string(part));
  Wait(3);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "microbes", "brush", "brush-task", "clean", "puzzle", "outro"}));
}

TEST_F(BabyToothGame2Test, AMicrobeWaitsOnceTheHandHasShownIt) {
  Speak("de", "babytooth", 2);
  Begin();
  WaitForHint(40);
  Picture("hint");
  Wait(10);
  EXPECT_NE(Microbe(), "");
}

}  // namespace
}  // namespace babytooth::game2
