#include "play_test.h"

namespace dino_chick::game1 {
namespace {
using namespace minigame;

class DinoChickGame1Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/dino_chick/game1/scene"); }
  bool Shines(const std::string& print) { return Object(print).Child("light")->IsActive(); }
};

TEST_F(DinoChickGame1Test, TheRightPrintsLeadToTheDino) {
  Begin();
  Picture("start");
  Tap("meadow/footprints/1");  // too early: Pexo is still speaking
  EXPECT_FALSE(Shines("meadow/footprints/1"));
  WaitForLine("task");
  Tap("meadow/footprints/paw-1");
  Tap("meadow/footprints/1");
  Tap("meadow/footprints/1");
  EXPECT_TRUE(Shines("meadow/footprints/1"));
  WaitForHint(8.5f);
  Picture("hint");
  Tap(Object("meadow/footprints/3").ToWorld().Apply({0, -0.7f}));  // its heel, beside a boot's print
  EXPECT_TRUE(Shines("meadow/footprints/3"));
  for (const char* print : {"2", "4", "5", "6"}) Tap(std::string("meadow/footprints/") + print);
  Wait(0.5f);
  Picture("found");
  WaitForLine("task-2");
  Picture("second");
  for (const char* print : {"1", "2", "3", "4", "5"}) {
    EXPECT_EQ(finished, 0);
    Tap(std::string("sand/footprints/") + print);
  }
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "on", "more", "task-2", "outro"}));
}

}  // namespace
}  // namespace dino_chick::game1
