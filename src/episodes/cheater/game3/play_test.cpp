#include "play_test.h"

#include <algorithm>

#include "engine/screen/canvas_items.h"
#include "engine/screen/figure_actor.h"

namespace cheater::game3 {
namespace {
using namespace minigame;

class CheaterGame3Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/cheater/game3/scene");
    WaitUntil([&] { return spoken.size() == 2; });
  }
  float Bar() { return Get<Image>("canvas/progress/bar").fill.amount; }
  float Tulma() { return Object("race/bariers/tulma").Position().x; }
  bool IsBeforeHurdle() {
    return std::ranges::any_of(Object("race/bariers/items").Children(), [&](const auto& item) {
      const float way = item->Position().x - Tulma();
      return item->name != "finish" && way > 1 && way < 1.4f;
    });
  }
  void JumpOver() {
    WaitUntil([&] { return IsBeforeHurdle(); });
    Tap(Vec2{0, 0});
  }
};

TEST_F(CheaterGame3Test, FiveCarrotsBringTheFinish) {
  Begin();
  Wait(1);
  Picture("a-start");
  Wait(4);  // she runs into the first hurdle, and on
  EXPECT_EQ(Bar(), 0);
  EXPECT_NEAR(Tulma(), -1.6f, 0.1f);
  EXPECT_GT(Object("race/bariers/fennaly").Position().x, Tulma()) << "who does not jump is overtaken";
  WaitForHint(10);
  JumpOver();
  Wait(0.4f);
  Picture("b-jump");
  Wait(1);
  EXPECT_NEAR(Bar(), 0.2f, 0.01f);
  for (int i = 0; i < 3; ++i) JumpOver(), Wait(1);
  Picture("c-four");
  JumpOver();
  WaitUntil([&] { return Bar() == 1; });
  WaitUntil([&] { return Object("race/bariers/items/finish").Position().x < 0.5f; }, 10);
  Picture("d-finish");
  WaitUntil([&] { return Tulma() > 1; });
  Picture("e-through");
  EXPECT_GT(Tulma(), Object("race/bariers/fennaly").Position().x) << "who has all carrots is the first one";
  EXPECT_EQ(Get<Actor>("race/bariers/tulma").Playing(1)->name, "run");
  WaitUntil([&] { return finished == 1; }, 10);
}

TEST_F(CheaterGame3Test, AFingerThatStaysDownJumpsOnAndOn) {
  Speak("de", "cheater", 3);
  Begin();
  Wait(5);  // the first hurdle is lost
  Press(Vec2{1, 1});
  WaitUntil([&] { return finished == 1; }, 60);
  EXPECT_GT(Tulma(), Object("race/bariers/fennaly").Position().x) << "who has all carrots is the first one";
}

}  // namespace
}  // namespace cheater::game3
