#include "play_test.h"

#include "engine/scene/camera.h"

namespace constructor::game2 {
namespace {
using namespace minigame;

class ConstructorGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/constructor/game2/scene");
    Wait(0.2f);
    Picture("finished");
    WaitUntil([&] { return spoken.size() == 2; });
    WaitUntil([&] { return Object("items/small-wheel").Position().y > -0.15f; });
    Wait(0.3f);
  }
  void Build(const Names& names, Vec2 beside = {}) {
    for (const auto& name : names) {
      Drag("items/" + name, Object("slots/" + name).Position().XY() + beside);
      Wait(0.4f);
    }
  }
};

TEST_F(ConstructorGame2Test, TheTrainIsPutTogetherAgain) {
  Begin();
  Picture("apart");
  SceneObject& wheel = Object("items/small-wheel");
  const Vec2 home = wheel.Position().XY();
  Drag(wheel, "slots/big-wheel");
  Wait(2);
  EXPECT_NEAR(Distance(wheel.Position().XY(), home), 0, 0.01f);
  WaitForHint(9);
  Wait(2);
  Picture("hint");
  Build({"big-wheel", "lamp", "cabin"});
  Drag("items/cabin", Vec2{4, 3});  // it stays where it is
  EXPECT_EQ(Object("items/cabin").Position().XY(), Object("slots/cabin").Position().XY());
  Picture("half");
  Build({"boiler"}, {0.7f, 0});
  Build({"small-wheel"}, {0, 0.7f});
  Build({"chimney"});
  WaitForLine("outro");
  EXPECT_EQ(Camera::Main()->Object().Position().x, 40);
  Wait(2);
  Picture("rides");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace constructor::game2
