#include "play_test.h"

#include "episodes/candict/game2/game.h"

namespace candict::game2 {
namespace {

class CandictGame2Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/candict/game2/scene");
    game_ = Get<CandictGame2>("game");
  }
  Vec2 At(const std::string& path) { return Object("picture/" + path).Position().XY(); }
  Ref<CandictGame2> game_;
};

TEST_F(CandictGame2Test, TheHouseIsPutTogether) {
  Begin();
  Wait(3);
  Picture("whole");
  const Vec2 before = At("pieces/1");
  Drag("picture/pieces/1", Vec2{});
  EXPECT_EQ(At("pieces/1"), before) << "it is still whole";
  WaitUntil([&] { return game_->isOpen; });
  Picture("pieces");

  const Vec2 home = At("pieces/1");
  Drag("picture/pieces/1", "picture/slots/5");  // wrong: it shakes its head, and for a moment nothing can be taken
  EXPECT_FALSE(game_->Held());
  const int soon = Press("picture/pieces/2");
  EXPECT_LT(Object("picture/pieces/2").Scale().x, 0.61f);
  Wait(1);
  Move(soon, Vec2{}, 0.2f);
  EXPECT_TRUE(game_->Held()) << "then the finger that waits has it";
  Lift(soon);
  Wait(1);
  EXPECT_LT(Distance(At("pieces/1"), home), 0.01f);

  const int finger = Press("picture/pieces/1"), second = Press("picture/pieces/2");
  Move({{finger, "picture/slots/1"}, {second, At("slots/2") + Vec2{0, 0.95f}}});
  EXPECT_EQ(game_->PlacedCount(), 1) << "the last finger plays, and its piece settles in the hand";
  Lift(finger);
  Lift(second);
  Wait(0.5f);
  Picture("one");
  for (const std::string number : {"1", "3", "4", "5"}) {
    Drag("picture/pieces/" + number, "picture/slots/" + number);
    Wait(0.5f);
  }
  EXPECT_EQ(game_->PlacedCount(), 5);
  Drag("picture/pieces/6", "picture/slots/6");
  WaitUntil([&] { return spoken.size() == 3; });
  Wait(1);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(CandictGame2Test, TheLastTwoMayComeTogether) {
  Speak("de", "candict", 2);
  Begin();
  WaitUntil([&] { return game_->isOpen; });
  for (std::size_t i = 0; i < game_->pieces.size(); ++i) game_->Put(game_->pieces[i], game_->slots[i]);
  WaitUntil([&] { return finished == 1; });
}

}  // namespace
}  // namespace candict::game2
