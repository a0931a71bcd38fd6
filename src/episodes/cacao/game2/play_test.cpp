#include "play_test.h"

namespace cacao::game2 {
namespace {
using namespace minigame;

class CacaoGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/cacao/game2/scene"); }
  void WaitFor(const std::string& line) {
    WaitForLine(line);
    Wait(0.6f);
  }
};

TEST_F(CacaoGame2Test, HotChocolateIsMadeOfFourThings) {
  Begin();
  WaitFor("milk-task");
  Picture("asks");
  Tap("game/items/onion");
  WaitForHint(9);
  for (const std::string item : {"milk", "cacao", "honey-pot", "marshmallow"}) {
    WaitFor((item == "honey-pot" ? "honey" : item) + "-task");
    EXPECT_EQ(finished, 0);
    Tap("game/items/" + item);
    Tap("game/items/" + item);
    Wait(0.9f);
    Picture(item);
    if (item != "milk") continue;
    Wait(0.6f);
    EXPECT_EQ(spoken.back(), "milk-task") << "it still pours";
  }
  WaitFor("outro");
  Wait(1.5f);
  Picture("ready");
  WaitUntil([&] { return finished == 1; });
}

TEST_F(CacaoGame2Test, FastChildrenHearNoFirstTask) {
  Speak("de", "cacao", 2);
  Begin();
  WaitFor("milk");
  Tap("game/items/milk");
  WaitFor("cacao-task");
  EXPECT_EQ(spoken, (Names{"intro", "milk", "cacao", "cacao-task"}));
}  // and the child leaves

}  // namespace
}  // namespace cacao::game2
