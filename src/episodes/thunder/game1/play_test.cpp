#include "play_test.h"

namespace thunder::game1 {
namespace {
using namespace minigame;

class ThunderGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/thunder/game1/scene");
    WaitForLine("intro-1");
    Wait(2);
  }
  void Put(int task, const Names& things) {
    const std::string path = "task-" + std::to_string(task);
    for (const auto& thing : things) {
      Drag(path + "/items/" + thing, path + "/slots/" + thing);
      Wait(0.3f);
    }
  }
};

TEST_F(ThunderGame1Test, ThreeTasksFillTheBookOfLeaves) {
  Begin();
  const Vec3 home = Object("task-1/items/ice-cream").Position();
  Drag("task-1/items/ice-cream", "task-1/slots/umbrella");
  Wait(2);
  EXPECT_LT(Distance(Object("task-1/items/ice-cream").Position(), home), 0.01f);
  WaitForHint(10);
  Picture("a-umbrella");
  Drag("task-1/items/ice-cream", "task-1/slots/umbrella");  // still shakes its head when the right one comes
  Drag("task-1/items/umbrella", Vec2{-4.6f, -2.2f});        // between the friends
  WaitForLine("outro-1");
  Wait(2);
  EXPECT_GT(Object("task-1/items/ice-cream").Position().y, 7);
  Picture("a-dry");
  WaitForLine("maple");
  Wait(1.5f);
  Picture("b-book");

  WaitForLine("task-2");
  Wait(2);
  Picture("c-picnic");
  Drag("task-2/items/red-apple", Object("task-2/slots/red-apple").Position() + Vec3{0.9f, 0, 0});
  Put(2, {"basket", "sandwich", "beverage-box"});
  WaitForLine("outro-2");
  Picture("d-blanket");

  WaitForLine("task-3");
  Wait(2);
  const Vec3 sky = Object("task-3/items/frog").Position();
  Drag("task-3/items/frog", "task-3/slots/snail");
  Wait(2);
  EXPECT_LT(Distance(Object("task-3/items/frog").Position(), sky), 0.01f);
  Picture("e-sky");
  Put(3, {"snail", "frog", "sunflower"});
  WaitForLine("outro-3");
  Picture("f-meadow");
  WaitForLine("poplar");
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
}

TEST_F(ThunderGame1Test, AQuickChildHearsNoLateTask) {
  Speak("de", "thunder", 1);
  Open("episodes/thunder/game1/scene");
  WaitForLine("intro-1");
  Wait(1.6f);  // the umbrella has just come
  Put(1, {"umbrella"});
  WaitForLine("maple");
  EXPECT_EQ(spoken, (Names{"intro-1", "outro-1", "maple"}));
}  // and leaves while the book is shown

}  // namespace
}  // namespace thunder::game1
