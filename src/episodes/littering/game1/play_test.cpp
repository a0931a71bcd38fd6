#include "play_test.h"

#include "episodes/littering/game1/game.h"

namespace littering::game1 {
namespace {

class LitteringGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/littering/game1/scene"); }
  void PutLitterIntoBins();
  void Sweep(const std::string& side);
  void PutStepsInOrder();
};

const char* const kLitter[] = {"banana", "canned-food", "cup-with-straw", "rolled-up-newspaper"};

void LitteringGame1Test::PutLitterIntoBins() {
  WaitUntil([&] { return Get<LitteringGame1Mini1>("bins").isOpen; });
  Picture("bins");
  for (const std::string name : kLitter) {  // lifted first, then held over the bin
    const Vec2 over = Object("bins/slots/" + name + "-slot").Position().XY() + Vec2{0, 1.5f};
    const int finger = Press("bins/items/" + name);
    Move(finger, Vec2{Object("bins/items/" + name).Position().x, over.y});
    Move(finger, over);
    Lift(finger);
    Wait(0.5f);
  }
  Picture("clean");
}

void LitteringGame1Test::Sweep(const std::string& side) {
  auto& path = Get<LitteringGame1Mini2>(side + "/path");
  WaitUntil([&] { return path.isOpen; });
  const Vec2 grip{0, 0.9f};  // high on its stick, and the brush follows the path
  const int broom = Press(path.InWorld().Vertex(0) + grip);
  for (int part = 1; part <= 20; ++part) {
    Move(broom, path.InWorld().PointAtTime(static_cast<float>(part) / 20) + grip, 0.1f);
    if (part == 10) Picture(side);
  }
  Lift(broom);
}

void LitteringGame1Test::PutStepsInOrder() {
  auto& ducks = Get<LitteringGame1Mini3>("ducks");
  WaitUntil([&] { return ducks.isOpen; });
  Picture("steps");
  for (std::size_t i = 0; i < ducks.pieces.size() && ducks.isOpen; ++i) {
    const Vec2 step = ducks.pieces[i]->Position().XY(), place = ducks.slots[i]->Position().XY();
    if (std::fabs(step.x - place.x) < 0.01f) continue;
    const int finger = Press(step);
    Move(finger, step + Vec2{step.x < place.x ? -0.3f : 0.3f, 1}, 0.2f);  // lifted first, and never quite straight up
    Move(finger, Vec2{place.x, step.y + 1}, 0.1f);
    Lift(finger);
    EXPECT_NEAR(ducks.pieces[i]->Position().y, step.y, 0.01f) << "it follows the finger only to the side";
    Wait(0.5f);
    EXPECT_NEAR(ducks.pieces[i]->Position().x, place.x, 0.01f);
  }
}

TEST_F(LitteringGame1Test, TheParkIsTidiedUp) {
  Begin();
  Wait(2);
  Picture("start");
  PutLitterIntoBins();
  Sweep("left");
  EXPECT_NEAR(Object("right/bridge").LocalAngle(), 68, 0.1f);
  Sweep("right");
  PutStepsInOrder();
  EXPECT_EQ(finished, 0);
  Wait(6);
  Picture("ducks");
  const auto plays = [&]() -> std::string {
    const auto move = Get<Actor>("party/friends/pexo").Playing(kTrack);
    return move ? move->name : "";
  };
  WaitUntil([&] { return plays() == "fun"; });
  Wait(0.4f);
  Picture("party");
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(plays(), "idle") << "he is glad once";
  std::erase(spoken, "ducks-intro-2");  // how much of the story is heard depends on how quick the child is
  EXPECT_EQ(spoken, (Names{"intro", "bins-intro", "bins-task", "bins-outro", "paths-intro-1", "paths-task",
                           "paths-outro-1", "paths-intro-2", "paths-task", "paths-outro-2", "ducks-intro", "outro"}))
      << "a quick child hears no more of the task";
}

TEST_F(LitteringGame1Test, LitterLeavesTheWrongBinAndOneFingerPlays) {
  Begin();
  auto& bins = Get<LitteringGame1Mini1>("bins");
  WaitUntil([&] { return bins.isOpen; });
  const Vec2 home = Object("items/banana").Position().XY();
  const auto pexo = [&] { return Get<Actor>("rigs/pexo").Playing(kTrack)->name; };

  Drag("items/banana", "slots/canned-food-slot");
  EXPECT_EQ(pexo(), "sad");
  Picture("wrong");
  Wait(3);
  EXPECT_EQ(Object("items/banana").Position().XY(), home);
  EXPECT_EQ(pexo(), "idle");

  const int first = Press("items/banana"), second = Press("items/canned-food");
  Move({{first, "slots/canned-food-slot"}, {second, "slots/canned-food-slot"}});
  EXPECT_LE(bins.PlacedCount(), 1);
  Lift(first);
  Lift(second);
  Wait(3);
  EXPECT_FALSE(bins.IsPlaced(Object("items/banana")));
  EXPECT_EQ(Object("items/banana").Position().XY(), home);
}

TEST_F(LitteringGame1Test, AnIdleChildIsShownWhatToDo) {
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(30);
  Picture("hint-bins");
  PutLitterIntoBins();
  WaitUntil([&] { return Get<LitteringGame1Mini2>("left/path").isOpen; });
  WaitForHint(30);
  Wait(1.2f);
  Picture("hint-path");
  EXPECT_GT(hand.Object().Position().x, Object("left/path/broom").Position().x + 1);
  Sweep("left");
  Sweep("right");
  WaitForLine("ducks-task");
  WaitForHint(30);
  Picture("hint-steps");
}

}  // namespace
}  // namespace littering::game1
