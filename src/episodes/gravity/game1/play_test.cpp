#include "play_test.h"

#include "engine/physics/colliders.h"
#include "engine/scene/path_shape.h"
namespace gravity::game1 {
namespace {
using namespace minigame;

class GravityGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/gravity/game1/scene"); }
  Vec2 OnRoad(float part) { return Get<PathShape>("coin-road").InWorld().PointAtTime(part); }
  Vec2 Coin() { return Object("coin-road/coin").Position().XY(); }
  void Roll(int finger, float from, float to) {
    for (float part = from; part <= to; part += 0.02f) Move(finger, OnRoad(part), 0.05f);
  }
  bool IsRight(const std::string& pipe) { return !Object("pipes/masks").Child(pipe)->IsActive(); }
  void ReachThePipes(float mostSeconds = 60) {
    WaitUntil([&] { return Object("camera").Position().y == -10.8f && Get<PhysicsRaycaster>("camera").IsOn(); },
              mostSeconds);
  }
  static constexpr const char* kPipes[] = {"stem-1", "bend-1", "stem-2", "bend-2", "bend-3", "bend-4", "stem-3"};
};

TEST_F(GravityGame1Test, TheCoinFallsToTheRocket) {
  Begin();
  Wait(1);
  Picture("road");
  int finger = Press("coin-road/coin");
  Move(finger, OnRoad(1));
  EXPECT_LT(Distance(Coin(), OnRoad(0)), 1) << "there is no short cut";
  Roll(finger, 0, 0.4f);
  EXPECT_LT(Distance(Coin(), OnRoad(0.4f)), 1.2f);
  Lift(finger);
  Wait(0.5f);
  EXPECT_LT(Distance(Coin(), OnRoad(0)), 0.1f);
  finger = Press("coin-road/coin");
  Roll(finger, 0, 0.8f);
  Lift(finger);

  ReachThePipes(4);  // whatever is still being said
  WaitForLine("turn");
  Picture("pipes");
  WaitForHint(12);
  for (const std::string pipe : kPipes) {
    if (pipe == "bend-3") Picture("some-pipes");
    for (int taps = 0; taps < 3 && !IsRight(pipe); ++taps) {
      Tap("pipes/items/" + pipe);
      Wait(0.4f);
    }
    EXPECT_TRUE(IsRight(pipe)) << pipe;
  }
  Wait(1);
  Picture("rolls");
  WaitForLine("rocket");
  Wait(0.7f);
  Picture("rocket");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"road", "pipes", "turn", "through", "rocket"}));
}

TEST_F(GravityGame1Test, RollsByItselfForAChildWhoWatches) {
  Speak("de", "gravity", 1);
  Begin();
  ReachThePipes();
  Tap("pipes/items/bend-1");
}  // and the child leaves while it turns

}  // namespace
}  // namespace gravity::game1
