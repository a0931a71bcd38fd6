#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace cacao::game1 {
namespace {
using namespace minigame;

class CacaoGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/cacao/game1/scene"); }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(0.1f);
  }
  void TapAll(const std::string& things) {
    for (const auto& thing : Object(things).Children()) Tap(thing);
  }
  bool LiesIn(Ref<SceneObject> thing, Vec2 middle, float halfWidth) {
    const Vec2 off = thing->Position().XY() - middle;
    return std::abs(off.x) < halfWidth && off.y > -2.5f && off.y < 2.5f;
  }
};

TEST_F(CacaoGame1Test, PodsGoIntoTheSackAndBeansIntoTheJar) {
  Begin();
  Tap("harvest/items/1");  // too early
  WaitFor("pods");
  Picture("pods");
  WaitForHint(9);
  TapAll("harvest/items");
  Wait(1.4f);
  Picture("sack");
  for (const auto& pod : Object("harvest/items").Children()) EXPECT_TRUE(LiesIn(pod, {3.6f, -2.7f}, 1.8f));
  Wait(0.25f);
  EXPECT_EQ(Get<Sprite>("harvest/items/1").Alpha(), 0) << "they go at once...";
  EXPECT_GT(Get<Sprite>("harvest/sack/front").Alpha(), 0.3f) << "...and the sack fades";
  WaitFor("crack");
  Tap("open/pod");
  Wait(0.3f);
  Tap("open/pod");
  Wait(0.3f);
  Picture("cracks");
  Tap("open/pod");
  WaitFor("beans");
  Picture("beans");
  EXPECT_EQ(finished, 0);
  TapAll("open/half/beans");
  Wait(1.3f);
  Picture("jar-comes");
  EXPECT_EQ(Object("open/jar").Position().x, 0) << "it sets out as soon as the last bean is in it";
  WaitFor("outro");
  Wait(0.5f);
  Picture("jar");
  for (const auto& bean : Object("open/half/beans").Children()) EXPECT_TRUE(LiesIn(bean, {0, -2.35f}, 1.8f));
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(started, 1);
}

}  // namespace
}  // namespace cacao::game1
