#include "minigame/play_test.h"

#include "episodes/christmas/game2/game.h"

namespace christmas::game2 {
namespace {

const char* const kPieces[] = {"hat", "jumper", "trousers", "boots"};
struct Friend {
  std::string name, costume;
};
const Friend kFriends[] = {{"pexo", "santa"}, {"hippo", "elf"}, {"brosker", "snow"}};

class ChristmasGame2Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/christmas/game2/scene"); }
  bool CanDrag() { return !Get<DragDropHandler>("items").isTouchBlocked; }
};

TEST_F(ChristmasGame2Test, EverybodyIsDressed) {
  Begin();
  Wait(1);
  Picture("start");
  for (const std::string piece : kPieces) {
    WaitUntil([&] { return CanDrag(); });
    Picture(piece);
    for (const Friend& one : kFriends) Drag("items/" + one.costume + "-" + piece, "areas/" + one.name);
    Wait(0.6f);
    Picture(piece + "-worn");
  }
  WaitUntil([&] { return spoken.back() == "outro"; });
  Wait(0.4f);
  Picture("end");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

}  // namespace
}  // namespace christmas::game2
