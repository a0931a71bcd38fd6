#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace constructor::game1 {
namespace {
using namespace minigame;

class ConstructorGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/constructor/game1/scene");
    WaitUntil([&] { return spoken.size() == 2; });
    Wait(1.5f);
  }
  bool IsLit(int lamp) { return Object("dial/lamp-" + std::to_string(lamp) + "/light").IsActive(); }
};

TEST_F(ConstructorGame1Test, OnlyTheRightPartStartsTheMachine) {
  Begin();
  Picture("parts");
  const Vec2 hole = Object("game/slot").Position().XY();
  SceneObject& wrench = Object("items/detail-wrench");
  const Vec2 home = wrench.Position().XY();
  Drag(wrench, hole);
  Wait(0.1f);
  EXPECT_GT(wrench.Angle(), 1) << "it shakes its head";
  Wait(2);
  EXPECT_NEAR(Distance(wrench.Position().XY(), home), 0, 0.01f);
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);

  Drag(wrench, hole, 0.2f);  // it still shakes its head when the machine starts
  Drag("items/detail-gear", hole + Vec2{0.7f, 0}, 0.2f);
  Tap("items/detail-magnet");
  std::vector<int> lit;
  for (int frame = 0; frame < 400; ++frame) {
    Wait(0.01f);
    for (int lamp = 0; lamp < 5; ++lamp)
      if (IsLit(lamp) && (lit.empty() || lit.back() != lamp)) lit.push_back(lamp);
  }
  EXPECT_EQ(lit, (std::vector{0, 4, 3, 2}));
  WaitForLine("outro");
  Wait(1);
  Picture("runs");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  Wait(1.5f);
  EXPECT_FALSE(hand.IsOn()) << "nothing is left to do";
}

}  // namespace
}  // namespace constructor::game1
