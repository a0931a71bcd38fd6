#include "play_test.h"

#include <algorithm>

#include "engine/pictures/sprite.h"

namespace emotions::game2 {
namespace {
using namespace minigame;

class EmotionsGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/emotions/game2/scene"); }
  std::string Next() {  // what lies in front of the box
    Names left{"tomato", "cucumber", "potato", "onion"};
    const auto isShown = [&](const std::string& name) {
      return Exists("items/" + name) && Object("items/" + name).Position().XY() == Vec2{-2.1f, -0.9f};
    };
    WaitUntil([&] { return std::ranges::any_of(left, isShown); });
    return *std::ranges::find_if(left, isShown);
  }
};

TEST_F(EmotionsGame2Test, EveryVegetableHasItsCrate) {
  Begin();
  Picture("start");
  const std::string first = Next();
  WaitForHint(9);
  Picture("hint");
  Drag("items/" + first, "crates/" + std::string(first == "onion" ? "potato" : "onion"));
  Wait(0.2f);
  Picture("wrong");
  Wait(0.5f);
  EXPECT_GT(Get<Sprite>("items/" + first).order, Get<Sprite>("crates/onion/label").order)
      << "it comes home in front of the crates";
  Wait(1);
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(finished, 0);
    const std::string vegetable = Next();
    Drag("items/" + vegetable, Object("crates/" + vegetable + "/crate").Position().XY() + Vec2{0.5f, 1.8f});
  }
  WaitForLine("compliment");
  Wait(0.7f);
  Picture("surprise");
  WaitUntil([&] { return finished == 1; }, 3);
  EXPECT_EQ(spoken, (Names{"intro", "task", "compliment"}));
}

}  // namespace
}  // namespace emotions::game2
