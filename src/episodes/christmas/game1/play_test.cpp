/*
 * Plays the opened scene with simulated fingers and checks the sounds, lamps, animations and
 * spoken lines that follow. WaitForThings keeps the tests in step with the game: it returns when
 * one layout is seen and its first thing can be tapped, so the next tap meets an open question.
 * The last test opens no scene and runs two of the appearance effects on objects it makes itself.
 */
#include "play_test.h"

#include <algorithm>
#include <set>

#include "episodes/christmas/game1/game.h"

namespace christmas::game1 {
namespace {

class ChristmasGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/christmas/game1/scene"); }

  // Those that are seen.
  std::vector<Ref<IterationView>> Layouts() { return Object("layouts").GetBelow<IterationView>(); }
  // The things of the layout that is seen, in the order in which they are asked for.
  std::vector<Ref<ItemView>> WaitForThings() {
    // The size is tested first, so that Layouts()[0] is not read while no layout is seen.
    WaitUntil([&] { return Layouts().size() == 1 && Layouts()[0]->Items[0]->_boxCollider2D->IsOn(); });
    return Layouts()[0]->Items;
  }
  void FindAll() {
    // Waiting again before each tap lets the reaction to the tap before it finish, since the
    // things cannot be tapped during it.
    for (std::size_t i = 0; i < 4; ++i) Tap(WaitForThings()[i]->Object());
  }
  std::ptrdiff_t Heard(const std::string& clip) {
    return std::ranges::count(WorldSounds().Plays(), clip, &PlayRecord::clip);
  }
};

TEST_F(ChristmasGame1Test, EverythingIsFound) {
  Begin();
  std::set<CharacterType> thinkers;
  for (int round = 1; round <= 3; ++round) {
    const auto first = WaitForThings();
    const auto layout = Layouts()[0];
    thinkers.insert(layout->_character->_characterType);
    Picture(layout->Object().name);
    EXPECT_EQ(layout->_bubbleView->_itemSpriteRenderer->picture->Name(), "shape/things/" + first[0]->ItemName);
    Tap(first[1]->Object());
    // Plays are counted over the whole test and each round adds two wrong taps: here the count is
    // 1, 3 and 5, after the second one 2, 4 and 6.
    EXPECT_EQ(Heard("wrong"), 2 * round - 1);
    Tap(first[0]->Object());
    EXPECT_FALSE(first[1]->_boxCollider2D->IsOn()) << "one thing at a time";
    WaitForThings();
    Tap(first[0]->Object());
    EXPECT_EQ(Heard("wrong"), 2 * round) << "it has been found already";
    for (std::size_t i = 1; i < 4; ++i) Tap(WaitForThings()[i]->Object());
    EXPECT_EQ(layout->_treeView->_lamps->Alpha(), 0);
    WaitUntil([&] { return layout->_treeView->_lamps->Alpha() == 1; });
    Picture(layout->Object().name + "-found");
    for (const auto& item : first) EXPECT_LT(item->Object().Position().x, 1) << "all of it is at the tree now";
  }
  EXPECT_EQ(thinkers.size(), 3u);
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(ChristmasGame1Test, AnIdleChildIsShownWhatToTap) {
  Begin();
  const auto things = WaitForThings();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  EXPECT_LT(Distance(Object("hint").Position().XY(), things[0]->Object().Position().XY()), 0.1f);
  Picture("hint");

  const auto character = Layouts()[0]->_character;
  const Box seen = character->Object().Get<FigureSprite>()->Bounds();
  Tap(Vec2{seen.Centre().x, seen.max.y - 0.2f});  // the top of the head
  EXPECT_EQ(character->_rigAnimation->Playing(0)->name, "tap");
  // This finger stays down while another taps the same thing; the single "right" below shows that
  // only one of the two counted.
  const int finger = Press(things[0]->Object());
  Tap(things[0]->Object());  // a second finger, when it is found already
  Lift(finger);
  EXPECT_FALSE(hand.IsOn());
  EXPECT_EQ(Heard("right"), 1);
}  // and the child leaves

TEST_F(ChristmasGame1Test, LeavingDuringTheLastLineIsNoEnd) {
  Begin();
  for (int round = 0; round < 3; ++round) FindAll();
  WaitForLine("outro");
  Leave();
  EXPECT_EQ(finished, 0);
}

TEST_F(ChristmasGame1Test, WhatIsFoundMayAlsoStayInItsPlace) {
  SceneObject& thing = MakeObject("thing");
  SceneObject& shine = MakeObject("shine");
  auto& fade = thing.Add<AppearanceFade>();
  fade._sprites = {shine.Add<Sprite>()};
  fade.Hide();
  EXPECT_EQ(shine.Get<Sprite>()->Alpha(), 0);
  fade.Show();
  // One _duration brings the pulse to its peak, _scaleCoef, and the next one brings it back to 1.
  Wait(fade._duration);
  EXPECT_NEAR(thing.Scale().x, fade._scaleCoef, 0.02f);
  Wait(fade._duration);
  EXPECT_EQ(thing.Scale().x, 1);
  EXPECT_EQ(shine.Get<Sprite>()->Alpha(), 1);

  auto& jump = thing.Add<AppearanceJump>();
  jump._target = thing;
  jump.Show();
  Wait(0.1f);
  EXPECT_GT(thing.Position().y, 0.3f);
  // With the 0.1 seconds before, 0.8 have passed after this wait, more than the 0.7 of the jump,
  // so the thing is down again.
  Wait(jump._duration);
  EXPECT_EQ(thing.Position().y, 0);
}

}  // namespace
}  // namespace christmas::game1
