#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"

namespace sharing::game2 {
namespace {
using namespace minigame;

class SharingGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/sharing/game2/scene");
    WaitForLine("task");
    Wait(1.2f);
  }
  bool IsColoured(const std::string& part) { return Get<Sprite>("game/image-" + part).colour.b != 1; }
  void Take(const std::string& colour) { Tap("game/palette-" + colour + "/paint"); }
  void Fill(const std::string& part) {
    Tap("game/image-" + part + "/marker");
    Wait(0.4f);
  }
};

TEST_F(SharingGame2Test, EveryPartGetsTheColourOfItsDot) {
  Begin();
  Picture("start");
  Fill("roof");  // blue is taken, but it wants to be red
  EXPECT_FALSE(IsColoured("roof"));
  WaitForHint(11);
  Picture("hint");
  Take("red");
  for (const char* part : {"roof", "door"}) Fill(part);
  Picture("half");
  Fill("chimney");
  EXPECT_TRUE(IsColoured("chimney"));
  for (const char* part : {"pond", "window-1", "window-2", "tree", "wall"}) {  // the next colour comes by itself
    EXPECT_EQ(finished, 0);
    Fill(part);
    EXPECT_TRUE(IsColoured(part)) << part;
  }
  Wait(1.5f);
  Picture("done");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken.back(), "compliment");
}

TEST_F(SharingGame2Test, NothingIsColouredBeforeTheColoursAreThere) {
  Open("episodes/sharing/game2/scene");
  if (Camera::Main()->HalfView().x > Object("game/palette-red").Position().x) Take("red");  // tablets end before it
  Fill("roof");
  EXPECT_FALSE(IsColoured("roof"));
  EXPECT_EQ(Get<Sprite>("game/palette-red/paint/highlight").Alpha(), 0);
  WaitForLine("task");
  Wait(0.2f);  // the dots are not all there
  Take("red");
  Fill("door");
  EXPECT_TRUE(IsColoured("door"));
  EXPECT_EQ(Get<Sprite>("game/image-door").Alpha(), 1);
}

}  // namespace
}  // namespace sharing::game2
