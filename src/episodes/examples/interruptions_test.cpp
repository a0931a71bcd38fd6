// An older way to drag things. New games take the pieces of minigame/kit/, first of all drag_to_place.h.
// Whatever takes a finger away in the middle of a drag: no piece is left hanging.
#include "engine/screen/input.h"
#include "play_test.h"

namespace minigame {
namespace {

struct Pieces {
  const char *game, *piece, *other;
  friend void PrintTo(const Pieces& pieces, std::ostream* out) { *out << pieces.game; }
};

class ExamplesInterrupted : public PlayTest, public testing::WithParamInterface<Pieces> {};

TEST_P(ExamplesInterrupted, LeaveNothingHanging) {
  const auto [game, piece, other] = GetParam();
  Open("episodes/examples/" + std::string(game) + "/scene");
  Wait(4);
  const Vec2 home = Object(piece).Position().XY(), otherHome = Object(other).Position().XY();
  const Vec2 nowhere{-1.5f, 4.8f};
  const auto isHome = [&] {
    return Distance(Object(piece).Position().XY(), home) < 0.01f &&
           Distance(Object(other).Position().XY(), otherHome) < 0.01f;
  };

  const std::function<void(int)> interruptions[] = {
      [&](int finger) {  // a second finger takes another piece, and both let go somewhere
        const int second = Press(other);
        Move({{finger, nowhere}, {second, Vec2{-2, 4.5f}}});
        Lift(finger);
        Lift(second);
      },
      [&](int finger) {  // the second finger takes the same piece
        const int second = Press(piece);
        Move({{finger, nowhere}, {second, nowhere}});
        Lift(finger);
        Lift(second);
      },
      [&](int finger) {  // lifted outside of the window
        Input::Now().MoveTo(finger, {-300, 2000});
        Lift(finger);
      },
      [&](int) {  // the app pauses
        Input::Now().CancelAll();
        world.Step(0);
        world.TellPause(true);
        world.TellPause(false);
      },
  };
  for (std::size_t i = 0; i < std::size(interruptions); ++i) {
    SCOPED_TRACE(i);
    const int finger = Press(piece);
    Move(finger, nowhere);
    EXPECT_FALSE(isHome());
    interruptions[i](finger);
    WaitUntil(isHome, 3);
  }

  Press(piece);  // and the scene is left in the middle of a drag
}

INSTANTIATE_TEST_SUITE_P(All, ExamplesInterrupted,
                         testing::Values(Pieces{"game1", "items/square", "items/circle"},
                                         Pieces{"game2", "items/carrot", "items/tomato"},
                                         Pieces{"game3", "items/drum", "items/sailboat"}),
                         [](const auto& info) { return info.param.game; });

}  // namespace
}  // namespace minigame
