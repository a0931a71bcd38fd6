#include "play_test.h"

#include "episodes/detectives/game3/game.h"

namespace detectives::game3 {
namespace {

class DetectivesGame3Test : public PlayTest {
 protected:
  void Put(const std::string& name) { Drag("items/" + name, "slots/" + name); }
  void PutAllBut(const std::string& last) {
    for (const std::string name : {"teapot", "bread", "honey", "cheese", "apple"})
      if (name != last) Put(name), Wait(1);
  }
  Vec2 Where(const std::string& path) { return Object(path).Position().XY(); }
};

TEST_F(DetectivesGame3Test, EverythingIsTidiedUpAndTheToyIsFound) {
  Open("episodes/detectives/game3/scene");
  WaitUntil([&] { return spoken.size() == 2; });
  Picture("start");
  const Vec2 home = Where("items/teapot");
  Drag("items/teapot", "slots/bread");
  Wait(2);
  EXPECT_LT(Distance(Where("items/teapot"), home), 0.01f) << "a wrong place sends it home";

  PutAllBut("apple");
  EXPECT_FALSE(Object("slots/bread").IsActive());
  EXPECT_TRUE(Object("slots/apple").IsActive());
  Picture("nearly");
  const Vec2 jam = Where("jam");
  Put("apple");
  Drag("items/bread", "items/apple");  // nothing can be taken any more
  WaitUntil([&] { return Where("jam") != jam; });
  WaitUntil([&] { return Object("particles").IsActive(); });
  EXPECT_LT(Get<Sprite>("toy").order, 0);
  Wait(0.55f);
  EXPECT_EQ(Get<Sprite>("toy").order, 10) << "in the middle of its jump it comes to the front";
  Picture("jump");
  WaitUntil([&] { return spoken.size() == 3; });
  Picture("found");
  EXPECT_EQ(Where("toy"), Where("toy-place"));
  EXPECT_FLOAT_EQ(Get<Sprite>("darkness").Alpha(), 0.5f);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));
}

TEST_F(DetectivesGame3Test, AQuickChildHearsNoTaskAnyMore) {
  Open("episodes/detectives/game3/scene");
  for (const std::string name : {"teapot", "bread", "honey", "cheese", "apple"}) Put(name);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "outro"}));
}

TEST_F(DetectivesGame3Test, AnIdleChildIsShownWhatToDo) {
  Speak("de", "detectives", 3);
  Open("episodes/detectives/game3/scene");
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(20);
  Wait(1);
  Picture("hint");
  Press("items/teapot");
  EXPECT_FALSE(hand.IsOn());
}  // and the child leaves

}  // namespace
}  // namespace detectives::game3
