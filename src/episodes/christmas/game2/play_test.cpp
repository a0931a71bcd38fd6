/*
 * Plays the dressing game with simulated fingers and checks what the figures wear, which move they
 * play, what has been spoken and how often the game has finished. The fixture joins the names of
 * friends and pieces into scene paths, so the tests speak of a piece or a friend and not of single
 * objects. Tests that drag first wait until the pieces may be touched. Two tests stop in the
 * middle of something, so that leaving the scene at such a moment is played as well.
 */
#include "play_test.h"

#include <algorithm>

#include "episodes/christmas/game2/game.h"

namespace christmas::game2 {
namespace {

// In the order in which the iterations have to ask for them, as GiveAll passes over a piece that
// is not active.
const std::string kPieces[] = {"hat", "jumper", "trousers", "boots"};
struct Friend {
  std::string name, costume;
};
// A costume and a piece make one garment: "santa" and "hat" give the object items/santa-hat and
// the picture name santa-hat.
const Friend kFriends[] = {{"pexo", "santa"}, {"hippo", "elf"}, {"brosker", "snow"}};

class ChristmasGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/christmas/game2/scene"); }

  void WaitForPieces() {
    // Both conditions are needed: pieces that are not blocked while nothing has been spoken yet do
    // not end the wait.
    WaitUntil([&] { return !spoken.empty() && !Get<DragDropHandler>("items").isTouchBlocked; });
  }
  void GiveAll(const std::string& piece) {
    WaitForPieces();
    for (const Friend& one : kFriends) {
      const std::string item = "items/" + one.costume + "-" + piece;
      // Lets an iteration be finished that was begun by hand, as with the first hat in
      // EverybodyIsDressed.
      if (!Object(item).IsActive()) continue;
      // Lets go 0.3 to the right of the place where the piece is worn and 0.5 below it, so a drop
      // has to count without being exact.
      const Vec2 worn = Where("characters/" + one.name + "/" + piece) + Vec2{0.3f, -0.5f};
      const int finger = Press(item);
      Move(finger, Vec2{worn.x + 1.5f, 0}, 0.2f);  // not over the middle
      Move(finger, worn, 0.2f);
      Lift(finger);
    }
  }

  Vec2 Where(const std::string& path) { return Object(path).Position().XY(); }
  std::string Plays(const std::string& name) { return Get<Actor>("characters/" + name + "/figure").Playing(0)->name; }
  bool Wears(const std::string& name, const std::string& garment) {
    return std::ranges::any_of(Get<Actor>("characters/" + name + "/figure").Layers(), [&](const FigureLayer& layer) {
      // The slash makes the garment match the whole last part of the picture's name: "hat" does
      // not match a name that ends in "/santa-hat".
      return layer.picture->Name().ends_with("/" + garment);
    });
  }
};

TEST_F(ChristmasGame2Test, EverybodyIsDressed) {
  Begin();
  WaitForPieces();
  Picture("hat");
  const Vec2 home = Where("items/santa-hat");
  EXPECT_FLOAT_EQ(home.y, 3.88f);
  Drag("items/santa-hat", "areas/hippo");
  EXPECT_EQ(Plays("hippo"), "wrong");
  Wait(0.3f);
  Picture("wrong");
  Wait(2);
  // The refused piece has to be back where it was taken from, ready for the next try.
  EXPECT_LT(Distance(Where("items/santa-hat"), home), 0.001f);

  Drag("items/santa-hat", "areas/pexo");
  Wait(2);
  Drag("items/elf-hat", "areas/pexo");
  EXPECT_EQ(Plays("pexo"), "idle") << "whoever has a hat already is not sad about another one";
  Wait(2);

  for (const std::string& piece : kPieces) {
    GiveAll(piece);
    Wait(0.8f);
    Picture(piece + "-worn");
    for (const Friend& one : kFriends) {
      EXPECT_TRUE(Wears(one.name, one.costume + "-hat")) << one.name << " keeps the hat on";
      EXPECT_TRUE(Wears(one.name, one.costume + "-" + piece));
    }
    // The own shirt outlasts only the hat, as the jumper takes its place. The shorts stay one
    // iteration longer, until the trousers come.
    EXPECT_EQ(Wears("pexo", "own-shirt"), piece == "hat");
    EXPECT_EQ(Wears("pexo", "own-shorts"), piece == "hat" || piece == "jumper");
    // No pieces follow the boots, so a wait for them would not be met.
    if (piece != "boots") WaitForPieces();
    Picture("after-" + piece);
  }

  EXPECT_EQ(finished, 0);
  WaitForLine("outro", 3);
  Wait(0.4f);
  Picture("end");
  EXPECT_EQ(Plays("brosker"), "fun");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(ChristmasGame2Test, PiecesDropInFromLeftToRight) {
  // Other seeds change what the game draws at random, while the places must still fill from left
  // to right. The seed is set before the scene opens, so that the start of the game already draws
  // from it.
  for (unsigned seed = 0; seed < 8; ++seed) {
    world.Random().seed(seed);
    Begin();
    std::vector<float> dropped;  // where, in the order in which they began
    WaitUntil([&] {
      for (const Friend& one : kFriends) {
        const Vec2 place = Where("items/" + one.costume + "-hat");
        // The check runs again and again, so a place is noted once, when its piece has first sunk
        // below 7.9. Pieces that pass this height within the same check are noted in the order of
        // kFriends.
        if (place.y < 7.9f && !std::ranges::count(dropped, place.x)) dropped.push_back(place.x);
      }
      return dropped.size() == 3;
    });
    EXPECT_EQ(dropped, (std::vector{-3.5f, 0.0f, 3.5f})) << "seed " << seed;
    Leave();
  }
}

TEST_F(ChristmasGame2Test, AnIdleChildIsShownWhatToDo) {
  Begin();
  WaitForPieces();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  Wait(1);
  Picture("hint");

  const int finger = Press("items/elf-hat");
  EXPECT_FALSE(hand.IsOn());
  Move(finger, Vec2{2, 1});
  Picture("drags");
  Tap("areas/brosker");  // another finger: the hat goes home, and Brosker says hello
  EXPECT_EQ(Plays("brosker"), "tap");
  Picture("tap");
  Lift(finger);
}  // and the child leaves

TEST_F(ChristmasGame2Test, CanBeLeftWhileSomebodyIsHappy) {
  Begin();
  WaitForPieces();
  Drag("items/santa-hat", "areas/hippo", 0.2f);
  Drag("items/santa-hat", "areas/pexo", 0.2f);  // taken again while it still shakes
  // Long enough for the hat to be on the figure, and short enough for its happy move to be still
  // playing when the test ends.
  Wait(0.6f);
  EXPECT_TRUE(Wears("pexo", "santa-hat"));
  EXPECT_EQ(Plays("pexo"), "right-hat");
}  // and the child leaves

}  // namespace
}  // namespace christmas::game2
