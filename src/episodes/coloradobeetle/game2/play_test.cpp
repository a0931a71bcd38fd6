#include "play_test.h"

#include "episodes/coloradobeetle/game2/game.h"

namespace coloradobeetle::game2 {
namespace {

class ColoradoBeetleGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/coloradobeetle/game2/scene"); }
  void TapAll(const std::string& what) {
    for (const char* plot : {"1", "2", "3"}) {
      WaitUntil([&] { return Get<PhysicsRaycaster>("camera").IsOn(); });
      Tap("game/" + (plot + what));
      Tap("game/" + (plot + what));
    }
  }
};

TEST_F(ColoradoBeetleGame2Test, PotatoesArePlantedDugOutAndCollected) {
  Begin();
  WaitForLine("plant");
  Picture("plant");
  Tap("game/bucket");
  TapAll("/seed");
  Wait(0.4f);
  Picture("grows");
  WaitForLine("dig");
  Picture("dig");
  Tap("game/1/place");
  Wait(0.6f);
  Picture("digs");
  TapAll("/place");
  WaitForLine("collect");
  Picture("collect");
  EXPECT_EQ(finished, 0);
  TapAll("/found/potato");
  WaitForLine("outro");
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "plant-intro", "plant", "compliment", "dig-intro", "dig", "dug", "collect-intro",
                           "collect", "outro"}));
}

TEST_F(ColoradoBeetleGame2Test, AQuickChildSkipsTheExplanationsInGermanToo) {
  Speak("de", "coloradobeetle", 2);
  Begin();
  TapAll("/seed");
  WaitForLine("dig-intro");
  EXPECT_EQ(spoken, (Names{"intro", "compliment", "dig-intro"}));
  WaitForHint(30);
  Press("game/1/place");
  Press("game/2/place");
}  // and the child leaves

TEST_F(ColoradoBeetleGame2Test, WhoPlantsWithThreeFingersAtOnceIsNotWelcomedAfterwards) {
  Begin();
  for (const char* seed : {"1/seed", "2/seed", "3/seed"}) Press(std::string("game/") + seed);
  WaitForLine("dig-intro");
  EXPECT_EQ(spoken, (Names{"compliment", "dig-intro"}));
}

}  // namespace
}  // namespace coloradobeetle::game2
