#include "play_test.h"

namespace nature::game2 {
namespace {
using namespace minigame;

class NatureGame2Test : public PlayTest {
 protected:
  const Names kAnimals{"duck", "hedgehog", "butterfly", "tropical-fish", "owl"};

  std::string Asked() {
    for (const auto& name : kAnimals)
      if (Object(name + "/place").IsActive()) return name;
    return "";
  }
  std::string OnShelf(bool isAsked) {
    for (const auto& name : kAnimals)
      if (Object("game/" + name).Position().y > -4 && (name == Asked()) == isAsked) return name;
    return "";
  }
  void WaitForShelf() {
    WaitUntil([&] { return !Asked().empty() && !OnShelf(true).empty(); });
    Wait(2);
  }
};

TEST_F(NatureGame2Test, EveryStickerFindsItsPage) {
  Open("episodes/nature/game2/scene");
  Wait(1);
  Picture("a-cover");
  WaitForShelf();
  Picture("b-first");
  const std::string wrong = OnShelf(false);
  const Vec3 home = Object("game/" + wrong).Position();
  Drag("game/" + wrong, "place");
  WaitForLine("wrong-1");
  Wait(1.5f);
  EXPECT_LT(Distance(Object("game/" + wrong).Position(), home), 0.01f);

  for (int page = 1; page <= 5; ++page) {
    if (page > 1) WaitForShelf();
    if (page == 2) {
      WaitForHint(10);
    }
    const int finger = Press("game/" + Asked());
    Move(finger, Vec2{1, -0.5f});
    if (page == 3) Picture("c-drag");
    Lift(finger);
    WaitUntil([&] { return Asked().empty(); }, 2);
    Wait(0.7f);
    EXPECT_TRUE(spoken.back().starts_with("right")) << "a second after it snapped in";
    if (page == 4) Picture("d-full");
    if (page == 4)
      WaitUntil([&] { return Object("book/leaf").CardTurn() > 35; }), Picture("e-turn"), Wait(0.5f), Picture("f-turn");
  }
  EXPECT_EQ(finished, 0);
  WaitForLine("outro");
  Wait(1);
  Picture("g-end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken.back(), "outro");
}

}  // namespace
}  // namespace nature::game2
