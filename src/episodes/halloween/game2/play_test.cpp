#include "play_test.h"

#include <algorithm>

#include "engine/screen/input.h"
#include "episodes/halloween/game2/game.h"

namespace halloween::game2 {
using namespace minigame;
namespace {

const PlayTest::Names kCostume{"witch-hat", "pumpkin-jumper", "striped-tights", "witch-boots"};

class HalloweenGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/halloween/game2/scene"); }

  // What the wardrobe offers, the right piece first. It can be taken.
  std::vector<Ref<ItemView>> WaitForPieces() {
    std::vector<Ref<ItemView>> pieces;
    WaitUntil([&] {
      pieces.clear();
      for (const auto& piece : Object("game/shelf").GetBelow<ItemView>())
        if (piece->Object().Scale().x == 1) pieces.push_back(piece);
      return pieces.size() == 3;
    });
    std::ranges::partition(pieces, &ItemView::_isCorrectItem);
    return pieces;
  }
  std::string Plays() { return Get<Actor>("game/character").Playing(1)->name; }
  bool Wears(const std::string& garment) {
    return std::ranges::any_of(Get<Actor>("game/character").Layers(), [&](const FigureLayer& layer) {
      return layer.picture->Name().ends_with("/" + garment);
    });
  }
  Vec2 Spot(int round) { return Get<CharacterView>("game/character").CurrentIterationSlotPosition(round); }
};

TEST_F(HalloweenGame2Test, ACostumeIsPutOn) {
  Begin();
  for (int round = 0; round < 4; ++round) {
    const std::string name = kCostume[static_cast<std::size_t>(round)];
    const auto pieces = WaitForPieces();
    Picture(name);
    EXPECT_EQ(pieces[0]->Object().name, name);
    EXPECT_TRUE(Object("bubble/wishes/" + name).IsActive());

    const auto home = pieces[1]->Object().Position();
    Drag(pieces[1]->Object(), "character/area");
    EXPECT_EQ(Plays(), "wrong");
    EXPECT_FALSE(Wears(pieces[1]->Object().name));
    Wait(2.5f);
    EXPECT_LT(Distance(pieces[1]->Object().Position(), home), 0.01f);

    const int finger = Press(pieces[0]->Object());
    Move(finger, Vec2{0, 1});
    Picture(name + "-held");
    if (round % 2 == 0) Move(finger, Spot(round));  // it slips out of the hand when it is near
    else Move(finger, Vec2{-2.1f, 1.4f});
    EXPECT_EQ(pieces[0]->IsInstalledToCharacter, round % 2 == 0);
    Lift(finger);
    EXPECT_TRUE(pieces[0]->IsInstalledToCharacter);
    EXPECT_EQ(Plays(), "right");
    Wait(0.8f);
    Picture(name + "-worn");
    for (int worn = 0; worn < 4; ++worn) EXPECT_EQ(Wears(kCostume[static_cast<std::size_t>(worn)]), worn <= round);
  }
  WaitForLine("outro");
  EXPECT_EQ(Plays(), "fun");
  Wait(0.4f);
  Picture("end");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(HalloweenGame2Test, AnIdleChildIsShownTheRightPiece) {
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  auto pieces = WaitForPieces();
  WaitForHint(20);
  Wait(0.7f);
  Picture("hint");
  const int finger = Press(pieces[2]->Object());
  EXPECT_FALSE(hand.IsOn());
  Tap("game/character");  // the other hand; the piece goes home
  Wait(2);
  EXPECT_LT(pieces[2]->Object().LocalPosition().XY().Length(), 0.01f);
  Lift(finger);

  Drag(pieces[0]->Object(), Spot(0));  // it slips on by itself
  pieces = WaitForPieces();
  Wait(9);
  EXPECT_FALSE(hand.IsOn());
  Drag(pieces[1]->Object(), Vec2{0, -4});
  WaitForHint(9);
}  // and the child leaves

TEST_F(HalloweenGame2Test, NoHintComesWhileAPieceIsHeld) {
  Begin();
  const int finger = Press(WaitForPieces()[1]->Object());  // during the introduction
  WaitForLine("task");
  const auto& hand = Get<Sprite>("hint/hand");
  Wait(9);
  EXPECT_FALSE(hand.IsOn());
  Lift(finger);
  WaitUntil([&] { return hand.IsOn(); }, 9);
}

TEST_F(HalloweenGame2Test, NoPieceIsLeftHanging) {
  Begin();
  const auto pieces = WaitForPieces();
  const auto isHome = [&](int i) {
    return pieces[static_cast<std::size_t>(i)]->Object().LocalPosition().XY().Length() < 0.01f;
  };
  const Vec2 nowhere{0, -4};
  int finger = Press(pieces[1]->Object());
  Move(finger, nowhere);
  const int second = Press(pieces[1]->Object());  // the other hand takes it over
  Move({{finger, Vec2{0, 4}}, {second, Vec2{1, -4}}});
  Lift(finger);
  EXPECT_FALSE(isHome(1));
  Lift(second);
  WaitUntil([&] { return isHome(1); }, 3);

  finger = Press(pieces[0]->Object());
  Move(finger, nowhere);
  Input::Now().CancelAll();  // somebody calls
  world.TellPause(true);
  world.TellPause(false);
  WaitUntil([&] { return isHome(0); }, 3);

  Drag(pieces[2]->Object(), "character/area");  // wrong, and taken again while it still shakes
  Wait(0.2f);
  finger = Press(pieces[2]->Object());
  Move(finger, nowhere);
  Wait(1);
  EXPECT_FALSE(isHome(2));
  Lift(finger);
  WaitUntil([&] { return isHome(2); }, 3);
}

TEST_F(HalloweenGame2Test, CanBeLeftWhileAPieceIsPutOn) {
  Begin();
  Drag(WaitForPieces()[0]->Object(), Spot(0));
  Wait(0.1f);
}

TEST_F(HalloweenGame2Test, SpeaksGerman) {
  Speak("de", "halloween", 2);
  Begin();
  constexpr Vec2 kBrim{1.45f, -0.3f}, kAbove{0, 1.4f};
  Drag(WaitForPieces()[0]->Object().Position().XY() + kBrim, Spot(0) + kAbove + kBrim);
  for (int round = 1; round < 4; ++round) Drag(WaitForPieces()[0]->Object(), Spot(round));
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace halloween::game2
