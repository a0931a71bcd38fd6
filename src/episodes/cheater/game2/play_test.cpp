#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "minigame/kit/path_tracing.h"

namespace cheater::game2 {
namespace {
using namespace minigame;

class CheaterGame2Test : public PlayTest {
 protected:
  void Trace(int number, const std::string& picture) {
    const std::string path = "numbers/" + std::to_string(number);
    WaitUntil([&] { return Object(path).IsActive() && Get<Sprite>(path + "/pointer").Alpha() == 1; });
    auto& tracing = Get<PathTracing>(path);
    const auto points = tracing.InWorld().Vertices();
    Drag(points.front() + Vec2{0.6f, 0}, points.back() + Vec2{0.6f, 0});
    EXPECT_FALSE(tracing.IsOver()) << "a straight stroke makes no number";
    const Vec2 grip{0.4f, 0.55f};  // it is held at its edge
    const int finger = Press(Object(path + "/pointer").Position().XY() + grip);
    for (std::size_t i = 1; i < points.size() && !tracing.IsOver(); ++i) {
      Move(finger, points[i] + grip, 0.12f);
      if (i != points.size() / 2) continue;
      const auto along = [&](const SceneObject& thing) { return tracing.InWorld().ClosestTime(thing.Position().XY()); };
      EXPECT_LE(along(*Object(path + "/masks").Children().back()), along(Object(path + "/pointer")) + 0.01f)
          << "the colour comes out from under the star";
      Picture(picture);
    }
    Lift(finger);
    WaitUntil([&] { return !Object(path).IsActive(); }, 2);
  }
};

TEST_F(CheaterGame2Test, TracedNumbersMakeASum) {
  Open("episodes/cheater/game2/scene");
  Wait(1);
  Picture("a-start");
  WaitForHint(25);
  Picture("b-hint");
  EXPECT_FALSE(Object("numbers/1/masks").IsActive()) << "no colour before the star is taken";
  const int finger = Press("numbers/1/pointer");
  Wait(9);
  EXPECT_FALSE(Get<Sprite>("hint/hand").IsOn()) << "who holds the star needs no hand";
  Lift(finger);
  WaitForHint(8.5f);
  Trace(1, "b-one");
  Trace(2, "c-two");
  EXPECT_EQ(Get<Sprite>("digits/1").Alpha(), 1);
  EXPECT_LT(Get<Sprite>("digits/3").Alpha(), 0.2f);
  Trace(3, "d-three");
  EXPECT_EQ(finished, 0);
  Wait(3);
  Picture("e-sum");
  EXPECT_EQ(Get<Sprite>("digits/1").Alpha(), 1);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "task", "task", "outro"}));
}

}  // namespace
}  // namespace cheater::game2
