#include "play_test.h"

namespace cacao::game3 {
namespace {
using namespace minigame;

class CacaoGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/cacao/game3/scene"); }
  void WaitFor(const std::string& line, float more = 0.6f) {
    WaitForLine(line);
    Wait(more);
  }
};

TEST_F(CacaoGame3Test, TheGearsAreFreedAndChocolateIsMade) {
  Begin();
  Picture("factory");
  WaitFor("broken", 1.5f);
  Picture("broken");
  WaitFor("trash", 1.2f);
  Picture("trash");
  WaitForHint(14);
  for (const auto& piece : Object("repair/trash").Children()) {
    Tap(piece);
    Tap(piece);
  }
  WaitFor("turns");
  Picture("turns");
  for (const char* step : {"butter", "cacao", "sugar"}) {
    WaitFor(step, 2.4f);
    Picture(step);
  }
  WaitFor("outro", 2);
  Picture("bar");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(started, 2) << "each part tells its start";
  EXPECT_EQ(spoken, (Names{"intro", "broken", "trash", "turns", "butter", "cacao", "sugar", "outro"}));
}

}  // namespace
}  // namespace cacao::game3
