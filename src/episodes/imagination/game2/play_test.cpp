#include "play_test.h"

namespace imagination::game2 {
namespace {
using namespace minigame;

class ImaginationGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/imagination/game2/scene"); }
  void WaitForRound(const std::string& one) {
    WaitUntil([&] { return Object(one).IsActive(); });
    Wait(2.6f);
  }
  void Bring(const std::string& what, const std::string& where, const Names& names) {
    for (const auto& name : names) {
      Drag(what + name, Object(where + name).Position().XY() + Vec2{0, 1.2f});  // not at its feet
      Wait(0.6f);
    }
  }
};

TEST_F(ImaginationGame2Test, AnimalsFindTheirCloudsAndTheirFood) {
  Begin();
  WaitForLine("clouds");
  WaitForHint(9.5f);  // it counts while they appear
  WaitForRound("game/animals/snail");
  Picture("clouds");
  const Vec2 home = Object("game/animals/snail").Position().XY();
  Drag("game/animals/snail", "clouds/turtle");
  Wait(0.1f);
  Drag("game/animals/snail", "clouds/snail");  // still shaking its head
  Wait(2);
  EXPECT_EQ(Object("game/animals/snail").Position().XY(), home);
  WaitForHint(9);
  Bring("game/animals/", "clouds/", {"snail", "elephant"});
  Picture("half");
  Bring("game/animals/", "clouds/", {"giraffe", "turtle"});
  WaitForRound("game/food/dog");
  Picture("hungry");
  EXPECT_EQ(finished, 0);
  Bring("game/food/", "friends/", {"rabbit", "monkey", "dog", "mouse"});
  Picture("eat");
  WaitUntil([&] { return spoken.back() == "outro"; });
  Wait(1.5f);
  Picture("end");
  EXPECT_FALSE(Object("friends/rabbit").IsActive());
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace imagination::game2
