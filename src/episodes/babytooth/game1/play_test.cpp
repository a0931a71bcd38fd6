#include "play_test.h"

#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/screen/paint_surface.h"
#include "episodes/babytooth/game1/game.h"

namespace babytooth::game1 {
namespace {

class BabyToothGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/babytooth/game1/scene");
    WaitUntil([&] { return game().isOpen; });
  }
  BabyToothGame1& game() { return Get<BabyToothGame1>("game-1"); }
  void FindPairs() {
    for (const char* kind : {"toothbrush", "red-apple", "glass-of-milk"}) {
      for (const char* which : {"-1", "-2"}) {
        Tap("cards/" + std::string(kind) + which);
        Wait(0.6f);
      }
      Wait(0.6f);
    }
  }
  void WipeTo(int finger, int point) { Move(finger, "chest/points/" + std::to_string(point), 0.2f); }
};

TEST_F(BabyToothGame1Test, PairsAreFoundAndTheChestIsWiped) {
  Begin();
  Picture("cards");
  Tap("cards/red-apple-1");
  Tap("cards/glass-of-milk-2");
  Tap("cards/toothbrush-1");  // too early
  Wait(0.2f);
  Picture("wrong");
  EXPECT_FALSE(Get<Card>("cards/toothbrush-1").isFaceUp);
  Wait(1.5f);
  EXPECT_FALSE(Get<Card>("cards/red-apple-1").isFaceUp);
  FindPairs();
  WaitForLine("chest-task");
  Picture("chest");

  const int finger = Press("chest/points/1");
  for (int point = 2; point <= 8; ++point) WipeTo(finger, point);
  Picture("wiped");
  EXPECT_EQ(Get<Sprite>("chest/dust").Alpha(), 1) << "a third is left";
  for (int point = 9; point <= 11; ++point) WipeTo(finger, point);
  Wait(1);
  Lift(finger);
  Picture("webs");
  WaitForLine("outro");
  Wait(1.5f);
  Picture("end");
  WaitUntil([&] { return finished == 1; });
}

// On the narrowest screen a finger counts for the least around it. What it misses there is still seen.
TEST_F(BabyToothGame1Test, WhatLooksCleanIsClean) {
  SetScreenSize({1440, 1080});
  Begin();
  FindPairs();
  WaitForLine("chest-task");
  const Vec2 middle = Object("chest").Position().XY();
  const auto wipe = [&](float y, float otherY) {  // quickly with both hands, which come from outside, in three frames
    const int one = Press(middle + Vec2{-4, y}), other = Press(middle + Vec2{-4, otherY});
    for (const float x : {-1.7f, 0.7f, 3.0f}) {
      Input::Now().MoveTo(one, Camera::Main()->ToScreen(middle + Vec2{x, y}));
      Input::Now().MoveTo(other, Camera::Main()->ToScreen(middle + Vec2{x, otherY}));
      world.Step(1.0 / 30);
    }
    Lift(one);
    Lift(other);
  };
  wipe(2.4f, 0.8f);
  wipe(-0.8f, -2.4f);
  const float left = Get<PaintSurface>("chest/dust").LeftToDo();
  EXPECT_GT(left, 0.05f);
  EXPECT_LT(left, 0.4f);
  wipe(1.6f, 0);
  wipe(-1.6f, -1.6f);
  WaitUntil([&] { return finished == 1; });
}

TEST_F(BabyToothGame1Test, AnIdleChildSeesAPair) {
  Speak("de", "babytooth", 1);
  Begin();
  Tap("cards/red-apple-1");
  WaitForHint(10);
  Picture("hint");
  EXPECT_LT(Distance(Object("hint").Position().XY(), Object("cards/red-apple-2").Position().XY()), 0.1f);
}

}  // namespace
}  // namespace babytooth::game1
