#include "play_test.h"

#include "engine/pictures/sprite.h"

namespace dino_chick::game2 {
namespace {
using namespace minigame;

class DinoChickGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/dino_chick/game2/scene"); }
  void TapLeaves(int from, int to) {
    for (int leaf = from; leaf <= to; ++leaf)  // near its tip
      Tap(Object("leaves/" + std::to_string(leaf) + "/picture").ToWorld().Apply({1.1f, 0.9f}));
  }
};

TEST_F(DinoChickGame2Test, UnderTheLastLeafThereIsNone) {
  Begin();
  Picture("start");
  WaitForLine("task");
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(2.5f);
  Picture("hint");
  TapLeaves(1, 6);
  Picture("half");
  EXPECT_FALSE(hand.IsOn());
  TapLeaves(7, 12);
  Wait(1);
  Picture("found");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(DinoChickGame2Test, FastChildrenHearNoTask) {
  Speak("de", "dino_chick", 2);
  Begin();
  TapLeaves(1, 12);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "outro"}));
}

}  // namespace
}  // namespace dino_chick::game2
