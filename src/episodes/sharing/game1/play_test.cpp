#include "play_test.h"

namespace sharing::game1 {
namespace {
using namespace minigame;

class SharingGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/sharing/game1/scene"); }
  void WaitFor(const std::string& food) {
    WaitUntil([&] { return Object("asked/the-" + food).IsActive(); });
    Wait(0.3f);
  }
};

TEST_F(SharingGame1Test, ASandwichGrowsLayerByLayer) {
  Begin();
  WaitFor("cheese");
  Picture("asked");
  Tap("game/lettuce");
  Picture("wrong");
  Tap("pexo");
  WaitForHint(9);
  Picture("hint");
  for (const char* food : {"cheese", "tomatoes", "lettuce"}) {
    EXPECT_EQ(finished, 0);
    WaitFor(food);
    Tap(std::string("game/") + food);
    Tap(std::string("game/") + food);
    Wait(1.6f);
    Picture(food);
  }
  Wait(1.5f);
  Picture("done");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "cheese", "first", "tomatoes", "second", "lettuce", "third"}));
}

}  // namespace
}  // namespace sharing::game1
