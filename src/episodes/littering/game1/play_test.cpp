#include "minigame/play_test.h"

#include "episodes/littering/game1/game.h"

namespace littering::game1 {
namespace {

class LitteringGame1Test : public PlayTest {
 protected:
  void SetUp() override { Open("episodes/littering/game1/scene"); }

  void Sweep(const std::string& side) {
    auto& path = Get<PathTracing>(side + "/path");
    WaitUntil([&] { return path.isOpen; });
    Picture(side);
    const int finger = Press(side + "/path/broom");
    for (int i = 1; i <= 20; ++i) {
      Move(finger, path.InWorld().PointAtTime(0.05f * static_cast<float>(i)), 0.1f);
      if (i == 10) Picture(side + "-half");
    }
    Lift(finger);
  }
};

TEST_F(LitteringGame1Test, ThePark) {
  Wait(2);
  Picture("1-intro");
  auto& bins = Get<LitteringGame1Mini1>("bins");
  Wait(6);
  Picture("2-walk");
  WaitUntil([&] { return bins.isOpen; });
  Picture("3-bins");
  Drag("items/banana", "slots/canned-food-slot");
  Picture("4-wrong");
  Wait(2);
  EXPECT_EQ(bins.PlacedCount(), 0);
  for (const std::string name : {"banana", "canned-food", "cup-with-straw", "rolled-up-newspaper"}) {
    Drag("bins/items/" + name, "bins/slots/" + name + "-slot");
    Wait(1);
    Picture("5-" + name);
  }
  Sweep("left");
  Wait(3);
  Picture("6-bridge");
  Sweep("right");
  Wait(4);
  Picture("7-bridge");
  auto& ducks = Get<LitteringGame1Mini3>("ducks");
  WaitUntil([&] { return ducks.isOpen; });
  Picture("8-ducks");
  const auto home = [&](int i) { return ducks.HomeOf(ducks.pieces[i]).place.x; };
  for (int i = 0; i < 4; ++i)
    if (const Vec3 slot = ducks.slots[i]->Position(); home(i) != slot.x - 57) {
      Drag(ducks.pieces[i], Vec2{slot.x, ducks.pieces[i]->Position().y});
      Wait(1);
    }
  Picture("9-stairs");
  Wait(4);
  Picture("a-hop");
  Wait(7);
  Picture("b-mother");
  WaitUntil([&] { return finished == 1; });
  Picture("c-party");
}

}  // namespace
}  // namespace littering::game1
