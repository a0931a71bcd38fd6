#include "play_test.h"

namespace sport_time::game1 {
namespace {
using namespace minigame;

class TimeGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/time/game1/scene"); }
  void WaitFor(const std::string& garment) {
    WaitUntil([&] { return Object("items/" + garment).IsActive(); });
    Wait(1.5f);
  }
};

TEST_F(TimeGame1Test, PexoIsDressedForSport) {
  Begin();
  WaitFor("shirt");
  Picture("shirt");
  const Vec2 home = Object("items/scarf").Position().XY();
  for (int tries = 0; tries < 2; ++tries) {
    Drag("items/scarf", "pexo");
    Wait(0.2f);
    Picture("wrong");
    Wait(1.5f);
    EXPECT_EQ(Object("items/scarf").Position().XY(), home);
  }
  EXPECT_EQ(spoken, (Names{"intro", "wrong"})) << "once is enough";

  Drag("items/shirt", Object("places/1").Position().XY() + Vec2{0.3f, 2.3f});  // his nose will do
  WaitFor("shorts");
  Picture("shorts");
  Drag("items/shorts", "places/2");
  WaitFor("boots");
  Picture("boots");
  EXPECT_EQ(finished, 0);
  Drag("items/boots", "places/3");
  Wait(1.2f);
  Picture("dressed");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "wrong", "shirt", "shorts", "boots"}));
}

}  // namespace
}  // namespace sport_time::game1
