#include "play_test.h"

namespace scout_beaver::game1 {
namespace {
using namespace minigame;

class ScoutBeaverGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/scout_beaver/game1/scene"); }
  void Pack(const std::string& thing) { Drag("things/" + thing, "backpack/places/" + thing); }
};

TEST_F(ScoutBeaverGame1Test, EverythingHasItsPlaceInTheBackpack) {
  Begin();
  WaitForLine("task");
  Picture("start");
  const auto& torch = Object("things/torch");
  const Vec2 home = torch.Position().XY();
  Drag("things/torch", "backpack/places/map", 3);
  Wait(2);
  EXPECT_EQ(torch.Position().XY(), home);
  EXPECT_NEAR(torch.LocalAngle(), 35, 0.1f);
  WaitForHint(4);  // it counts since the torch was taken
  Picture("hint");
  for (const char* thing : {"torch", "compass", "map", "apple"}) Pack(thing);  // faster than anybody can speak
  EXPECT_EQ(finished, 0);
  Wait(0.6f);
  Picture("packs");
  Pack("camera");
  WaitForLine("outro");
  Wait(1.7f);
  Picture("packed");
  WaitUntil([&] { return finished == 1; });
}

TEST_F(ScoutBeaverGame1Test, FastChildrenHearNoTask) {
  Speak("de", "scout_beaver", 1);
  Begin();
  Pack("map");
  Wait(8);
  EXPECT_EQ(spoken, (Names{"intro", "map"}));
  WaitForHint(1);  // it counts since then
}  // and the child leaves

}  // namespace
}  // namespace scout_beaver::game1
