/*
 * Plays the packing game as a child would, with taps on the shelf and on the figure, then compares
 * animation track 0, the spoken lines and the count of finished games with what is expected. The
 * first test goes through three rounds with a wrong tap in each. The second covers a very early
 * right tap, a tap on the figure and the hint. Places are looked up anew through IsCorrect,
 * because the shelf is shuffled whenever it is filled.
 */
#include "play_test.h"

#include <algorithm>

#include "episodes/episode37/game1/game.h"

namespace episode37::game1 {
namespace {

class Episode37Game1Test : public PlayTest {
 protected:
  void WaitForRound() {
    WaitUntil([&] { return Get<GameController>("game").isOpen; });
    Wait(1.2f);
  }
  // With several wrong places this gives the first in child order, and nullptr when none fits. The
  // answer holds for the present round.
  Ref<SceneObject> Thing(bool right) {
    for (const auto& place : Object("shelf").Children())
      if (place->Get<ShelfTapableItem>()->IsCorrect() == right) return place;
    return nullptr;
  }
  // Compares just the end of the picture's name, so whatever stands before it does not matter.
  bool Carries(const std::string& thing) {
    const auto layers = Get<Actor>("tulma/figure").Layers();
    return std::ranges::any_of(layers, [&](const auto& layer) { return layer.picture->Name().ends_with(thing); });
  }
};

TEST_F(Episode37Game1Test, TulmaHasAllThatSheThinksOf) {
  Open("episodes/episode37/game1/scene");
  Tap(Thing(true));  // too early
  for (const std::string round : {"hat", "loupe", "notebook"}) {
    WaitForRound();
    Picture(round);
    EXPECT_EQ(spoken.back(), round);
    auto& tulma = Get<Actor>("tulma/figure");
    Wait(1.5f);
    Tap(Thing(false));
    Wait(0.2f);
    EXPECT_EQ(tulma.Playing(0)->name, "wrong");
    EXPECT_TRUE(Get<GameController>("game").isOpen);
    if (round == "hat") Picture("wrong");
    // Kept, so that both taps go to the same place.
    const auto right = Thing(true);
    Tap(right);
    Tap(right);  // it is taken already
    Wait(0.5f);
    Picture(round + "-worn");
  }
  EXPECT_EQ(finished, 0);
  for (const std::string thing : {"sun-hat", "magnifying-glass-tilted-left", "notebook-with-decorative-cover"})
    EXPECT_TRUE(Carries(thing)) << thing;
  WaitForLine("outro");
  Wait(1);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "hat", "loupe", "notebook", "outro"}));
}

TEST_F(Episode37Game1Test, TheHandTapsTheRightThing) {
  Speak("de", "episode37", 1);
  Open("episodes/episode37/game1/scene");
  // Does without the extra 1.2 s of WaitForRound: the tap must come before the bubble's delay is
  // over, so that the "bubble" move is left out.
  WaitUntil([&] { return Get<GameController>("game").isOpen; });
  Tap(Thing(true));
  Wait(0.6f);
  EXPECT_EQ(Get<Actor>("tulma/figure").Playing(0)->name, "fun") << "she looks for it no more";

  WaitForRound();
  Tap(Object("tulma").Position().XY() + Vec2{0.1f, 6});  // her hat
  EXPECT_EQ(Get<Actor>("tulma/figure").Playing(0)->name, "tap");
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  Picture("hint");
  EXPECT_EQ(Object("hint").Position().XY(), Thing(true)->Position().XY());
  Press(Thing(false));
  EXPECT_FALSE(hand.IsOn());
}  // and the child leaves

}  // namespace
}  // namespace episode37::game1
