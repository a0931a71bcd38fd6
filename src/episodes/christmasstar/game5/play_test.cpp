#include "play_test.h"

namespace christmasstar::game5 {
namespace {
using namespace minigame;

class ChristmasStarGame5Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/christmasstar/game5/scene"); }
  bool IsOnShelf(const std::string& thing) { return Object("things/" + thing).Position().y > -4; }
  void WaitForShelf() {
    WaitUntil([&] { return Object("things/heart").IsActive(); });
    Wait(3);
  }
};

TEST_F(ChristmasStarGame5Test, TheShelfFillsUpUntilTheTreeShines) {
  Begin();
  WaitForShelf();
  Picture("start");
  EXPECT_TRUE(IsOnShelf("star") && IsOnShelf("candy"));
  EXPECT_FALSE(IsOnShelf("gift"));
  const Vec2 home = Object("things/heart").Position().XY();
  Drag("things/heart", "places/bell");
  Drag("things/star", "places/star");  // while the heart still shakes its head
  Wait(3);
  EXPECT_TRUE(IsOnShelf("gift"));
  EXPECT_EQ(Object("things/heart").Position().XY(), home);
  WaitForHint(9);
  Picture("hint");
  Drag("things/heart", Object("places/heart").Position().XY() + Vec2{0.95f, 0});
  Wait(2.5f);
  for (const char* thing : {"candy", "gift", "bell"}) {
    EXPECT_EQ(finished, 0);
    Drag(std::string("things/") + thing, std::string("places/") + thing);
    Wait(2.5f);
  }
  Picture("shines");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "intro-round", "task", "outro-round", "outro"}));
}

}  // namespace
}  // namespace christmasstar::game5
