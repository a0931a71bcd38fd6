#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "engine/scene/path_shape.h"

namespace cheese::game1 {
namespace {
using namespace minigame;

class CheeseGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/cheese/game1/scene"); }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(0.8f);
  }
  Vec2 On(const std::string& round, float part) {
    return Object(round).Child("line-front")->Get<PathShape>()->InWorld().PointAtTime(part);
  }
};

TEST_F(CheeseGame1Test, ThreeParcelsAreCutOpen) {
  Begin();
  Drag("game-1/pointer", On("game-1", 1));  // too early: the story is still told
  EXPECT_EQ(Object("game-1/pointer").Position().XY(), On("game-1", 0));

  WaitFor("task");
  Picture("first");
  WaitForHint(8.5f);
  const int finger = Press("game-1/pointer"), other = Press("game-1/pointer");
  Move({{finger, On("game-1", 0.6f) + Vec2{0, -2}}, {other, Vec2{-7, 0}}});  // its height does not matter
  EXPECT_LT(Distance(Object("game-1/pointer").Position().XY(), On("game-1", 0.6f)), 0.3f);
  Picture("half");
  Move(finger, Vec2{-7, 0});
  EXPECT_EQ(Object("game-1/pointer").Position().XY(), On("game-1", 0)) << "and back again";
  Move(finger, On("game-1", 1));
  Lift(finger);
  WaitFor("jam");
  Picture("jam");
  WaitUntil([&] { return Get<Sprite>("game-1/gift/spoon/jam").Alpha() == 1; });
  Wait(0.5f);
  Picture("spoon");

  WaitForLine("task-2");
  const int early = Press("game-2/pointer");  // the scissors still appear
  Wait(0.8f);
  Picture("second");
  Move(early, On("game-2", 1) - Vec2{0.7f, 0});  // the blades are there
  Lift(early);
  WaitFor("cookies");
  Picture("cookies");
  WaitFor("task-3");
  Picture("third");
  Drag("game-3/pointer", On("game-3", 0.5f));
  Picture("third-half");
  Drag("game-3/pointer", Vec2{7, 3});  // far beyond the end
  WaitFor("outro");
  Picture("cheese");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(started, 3) << "each parcel is a game";
  EXPECT_EQ(spoken, (Names{"intro", "task", "jam", "second", "task-2", "cookies", "third", "task-3", "outro"}));
}

}  // namespace
}  // namespace cheese::game1
