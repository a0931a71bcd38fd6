#include "play_test.h"

#include "engine/screen/figure_actor.h"
#include "episodes/food/game1/game.h"

namespace food::game1 {
namespace {

class FoodGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/food/game1/scene"); }
  FoodBezierTracing& Way(const std::string& map) {
    const std::string path = "maps/" + map + "/way";
    WaitUntil([&] { return Object(path).IsActive() && Get<FoodBezierTracing>(path).isOpen; });
    return Get<FoodBezierTracing>(path);
  }
  void Fly(const std::string& map) {
    auto& way = Way(map);
    Picture("map-" + map);
    const int finger = Press(way.draggableObject);
    for (int part = 1; part <= 36; ++part) {
      Move(finger, Beside(way.InWorld(), static_cast<float>(part) / 40), 0.06f);
      if (part == 24) Picture("flies-" + map);
    }
    Move(finger, "zumel");  // right into his arms
    Lift(finger);
    WaitUntil([&] { return way.IsOver(); });
  }
};

TEST_F(FoodGame1Test, ThreeFrisbeesAreCaught) {
  Begin();
  Picture("start");
  Press("maps/1/way/frisbee");  // too early: it is not there yet
  Fly("1");
  EXPECT_FALSE(Get<FoodGame1>("game").IsPlayGame);
  Wait(0.8f);
  Picture("caught");
  WaitUntil([&] { return Object("camera").Position().x > 8; });
  Picture("runs");
  Fly("2");
  Fly("3");
  EXPECT_EQ(finished, 0);
  Wait(2);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "praise-1", "praise-2", "praise-3", "outro"}));
}

TEST_F(FoodGame1Test, NoShortCutsAndACloudThatGiggles) {
  Begin();
  auto& way = Way("1");
  const int finger = Press("maps/1/way/frisbee"), second = Press("zumel");
  Move({{finger, "zumel"}, {second, way.InWorld().PointAtTime(0.5f)}});
  EXPECT_LT(way.Progress(), 0.3f);
  Lift(finger);
  Lift(second);

  const auto& face = Object("maps/1/cloud-1/face");
  EXPECT_FALSE(face.IsActive());
  const int third = Press("maps/1/way/frisbee");
  for (int part = 1; part <= 20; ++part) Move(third, way.InWorld().PointAtTime(static_cast<float>(part) / 40), 0.1f);
  EXPECT_TRUE(face.IsActive());
  Picture("cloud");
  WaitUntil([&] { return !face.IsActive(); }, 6);
}  // and the child leaves with the frisbee in the hand

TEST_F(FoodGame1Test, InGermanToo) {
  Speak("de", "food", 1);
  Begin();
  for (const char* map : {"1", "2", "3"}) Fly(map);
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace food::game1
