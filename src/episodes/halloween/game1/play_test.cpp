#include "play_test.h"

#include <algorithm>

#include "episodes/halloween/game1/game.h"

namespace halloween::game1 {
namespace {

class HalloweenGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/halloween/game1/scene");
    WaitUntil([&] { return spoken.size() == 2 && !Get<DragAndDropHandler>("items").isTouchBlocked; });
    Wait(2);  // the shelf is full
  }
  Vec2 Where(const std::string& path) { return Object(path).Position().XY(); }
  float Alpha(const std::string& path) { return Get<Sprite>(path).Alpha(); }
  bool IsOnShelf(const std::string& name) {
    return Object("items/" + name).Position().y > -5 && !Get<CommonDraggableElement>("items/" + name).IsInstalled();
  }
  std::string NextOnShelf() {
    const auto next = std::ranges::find_if(left_, [&](const auto& name) { return IsOnShelf(name); });
    if (next == left_.end()) ADD_FAILURE() << "the shelf is empty";
    return *next;
  }
  void Put(const std::string& name) {
    Drag("items/" + name, "places/" + name);
    std::erase(left_, name);
  }
  Names left_{"ghost", "lantern", "pumpkin", "stars", "owl", "candle"};
};

TEST_F(HalloweenGame1Test, EverythingComesToItsPlace) {
  Begin();
  Picture("start");
  const std::string first = NextOnShelf(), other = first == "ghost" ? "lantern" : "ghost";
  const Vec2 home = Where("items/" + first);
  const int finger = Press("items/" + first);
  Wait(0.9f);
  EXPECT_LT(Alpha("places/" + first), 0.7f) << "its place pulses";
  EXPECT_EQ(Alpha("places/" + other), 1);
  Move(finger, "places/" + other);
  Picture("held");
  Lift(finger);
  Wait(2);
  EXPECT_EQ(Alpha("places/" + first), 1);
  EXPECT_LT(Distance(Where("items/" + first), home), 0.01f) << "a wrong place sends it home";

  while (!left_.empty()) {
    EXPECT_EQ(spoken.size(), 2u);
    Put(NextOnShelf());
    Wait(1.2f);
    Picture("left-" + std::to_string(left_.size()));
  }
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(spoken, (Names{"intro", "task", "outro"}));

  EXPECT_TRUE(Object("owl").IsActive()) << "the living owl has taken the place of the other one";
  EXPECT_FALSE(Object("items/owl").IsActive());
  EXPECT_FALSE(Object("dark-sideboard").IsActive());
  for (const std::string number : {"1", "2", "3"})
    EXPECT_LT(Distance(Where("items/stars/" + number), Where("places/stars/" + number)), 0.01f);
  const float height = Where("items/ghost").y;
  Wait(1);
  EXPECT_NE(Where("items/ghost").y, height) << "ghosts hover";
}

TEST_F(HalloweenGame1Test, EachThingKeepsItsOwnPlaceAfterTheLanternHasSwung) {
  Begin();
  while (!IsOnShelf("lantern")) Put(NextOnShelf()), Wait(1.5f);
  Put("lantern");
  Wait(1.5f);
  EXPECT_TRUE(Exists("items/ShakingPivot/lantern"));
  const std::string next = NextOnShelf();
  const int finger = Press("items/" + next);
  Wait(0.9f);
  EXPECT_LT(Alpha("places/" + next), 0.7f);
  Press("hero");  // another finger takes it out of the hand
  EXPECT_EQ(Get<Actor>("hero").Playing(0)->name, "wave");
  Wait(1);
  EXPECT_TRUE(IsOnShelf(next));
  Lift(finger);
}  // and the child leaves

TEST_F(HalloweenGame1Test, AnIdleChildIsShownWhatToDo) {
  Begin();
  const auto& hand = Get<Sprite>("hint/hand");
  WaitForHint(9);
  Wait(1.2f);
  Picture("hint");
  Press("items/" + NextOnShelf());
  EXPECT_FALSE(hand.IsOn());
}

}  // namespace
}  // namespace halloween::game1
