#include "play_test.h"

#include "engine/screen/figure_actor.h"

namespace constructor::game3 {
namespace {
using namespace minigame;

class ConstructorGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/constructor/game3/scene");
    WaitForTask("gate");
    Wait(2.5f);
  }
  void WaitForTask(const std::string& block) { WaitForLine(block); }
  void Build(const std::string& block) { Drag("items/" + block, "slots/" + block); }
};

TEST_F(ConstructorGame3Test, ATowerGrowsBlockByBlock) {
  Begin();
  Picture("first");
  SceneObject& roof = Object("items/roof");
  const Vec2 home = roof.Position().XY();
  Drag(roof, "slots/gate");
  Wait(2);
  EXPECT_NEAR(Distance(roof.Position().XY(), home), 0, 0.01f) << "its turn comes later";
  WaitForHint(9);
  for (const std::string block : {"gate", "beam", "cube", "roof"}) {
    WaitForTask(block);
    Build(block);
    Wait(0.5f);
    EXPECT_EQ(spoken.back(), block + "-done");
  }
  WaitForTask("flag");
  Wait(0.5f);
  Picture("last");
  Build("flag");
  Wait(1);
  Picture("tower");
  Wait(1);
  EXPECT_EQ(Get<Actor>("ant").Playing(0)->name, "idle") << "it was glad once";
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken.back(), "outro");
}

}  // namespace
}  // namespace constructor::game3
