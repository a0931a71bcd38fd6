#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "minigame/kit/path_tracing.h"

namespace tomato::game3 {
namespace {
using namespace minigame;

class TomatoGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/tomato/game3/scene");
    WaitForLine("round_1_task");
    Wait(1);
  }
};

TEST_F(TomatoGame3Test, ASeedBecomesAPlant) {
  Begin();
  WaitForHint(10);
  Picture("a-shovel");
  Tap("digging/shovel"), Tap("digging/shovel");  // the second one is too early
  Wait(2.5f);
  EXPECT_LT(Object("digging/hole").Scale().x, 0.7f);
  Tap("digging/shovel");

  WaitForLine("round_2_task");
  Picture("b-bags");
  const Vec3 home = Object("seed/items/corn").Position();
  Drag("seed/items/corn", "seed/tomato");
  Wait(2);
  EXPECT_LT(Distance(Object("seed/items/corn").Position(), home), 0.01f);
  Drag("seed/items/corn", "seed/tomato", 0.1f);
  Drag("seed/items/tomato", "seed/tomato", 0.1f);

  WaitForLine("round_3_task");
  EXPECT_GT(Object("seed/items/corn").Position().y, 7) << "it shook its head when the others left";
  Picture("c-earth");
  Drag("earth/heap", "earth/slot");

  WaitForLine("round_4_task");
  WaitUntil([&] { return Get<Sprite>("watering/pointer").Alpha() == 1; }, 5);
  const auto points = Get<PathTracing>("watering").InWorld().Vertices();
  const int finger = Press(points.front());
  for (std::size_t i = 0; i < points.size(); ++i) {
    Move(finger, points[i], 0.05f);
    if (i == points.size() / 2) Picture("d-water");
  }
  Lift(finger);
  Wait(1.5f);
  Picture("e-pours");
  WaitForLine("round_4_outro", 6);
  Picture("f-plant");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace tomato::game3
