#include "play_test.h"

namespace dino_chick::game3 {
namespace {
using namespace minigame;

class DinoChickGame3Test : public PlayTest {
 protected:
  void Begin() { Open("episodes/dino_chick/game3/scene"); }
  void Play(const std::string& round, const Names& things) {
    WaitForLine(round + "-task");
    Wait(5);  // the last one has the longest way
    Picture(round);
    for (const auto& thing : things) Drag(round + "/objects/" + thing, round + "/mounts/" + thing);
    Wait(0.3f);
    Picture(round + "-done");
  }
  Vec2 Where(const std::string& path) { return Object(path).Position().XY(); }
};

TEST_F(DinoChickGame3Test, EveryThingHasItsShape) {
  Begin();
  WaitForLine("food-task");
  Wait(4);
  const Vec2 home = Where("food/objects/banana");
  Drag("food/objects/banana", "food/mounts/strawberry");
  Wait(2);
  EXPECT_EQ(Where("food/objects/banana"), home);
  WaitForHint(9);
  Picture("hint");
  Play("food", {"strawberry", "banana", "watermelon"});
  WaitForLine("food-done");
  EXPECT_EQ(Where("food/objects/banana").y, -3.6f) << "the fruit lies before the dino";
  Play("nest", {"feather", "egg", "fallen-leaf", "spiral-shell"});
  EXPECT_EQ(finished, 0);
  Play("friends", {"turtle", "t-rex", "sauropod", "snail"});
  WaitUntil([&] { return finished == 1; });
  Picture("party");
  EXPECT_EQ(started, 1);
  EXPECT_EQ(spoken.back(), "friends-done");
}

TEST_F(DinoChickGame3Test, WhatIsCaughtInTheAirStillFindsItsHome) {
  Speak("de", "dino_chick", 3);
  Begin();
  WaitUntil([&] { return Where("food/objects/strawberry").y < 4; });
  const int finger = Press("food/objects/strawberry");
  Move(finger, Vec2{-2, 3.5f});
  Lift(finger);
  Wait(2);
  EXPECT_NEAR(Where("food/objects/strawberry").y, -3.45f, 0.01f);
}  // and the child leaves

}  // namespace
}  // namespace dino_chick::game3
