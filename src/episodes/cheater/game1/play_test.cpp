#include "play_test.h"

#include <algorithm>

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"

namespace cheater::game1 {
namespace {
using namespace minigame;

class CheaterGame1Test : public PlayTest {
 protected:
  void Begin() {
    Open("episodes/cheater/game1/scene");
    WaitUntil([&] { return !spoken.empty(); });
    WaitUntil([&] { return !Loaded().empty(); });
  }
  // The colour of the ball that lies ready in the cannon.
  std::string Loaded() {
    for (const auto& ball : Object("cannon").Children())
      if (Object("points").Child(ball->name) && ball->Scale().x > 0.399f) return ball->name;
    return "";
  }
  bool IsIn(const std::string& colour) { return Get<Sprite>("points/" + colour + "/hole/hole-cover").Alpha() > 0.9f; }
  void Aim(Spot at) {
    WaitUntil([&] { return Object("cannon").tag != "busy-object" && !Loaded().empty(); });
    Wait(0.1f);
    const int finger = Press(Vec2{0.3f, 0.5f});
    Move(finger, at, 0.4f);
    Wait(0.4f);
    Picture("aim-" + std::to_string(spoken.size()));
    Lift(finger);
  }
};

TEST_F(CheaterGame1Test, EveryBallRollsHome) {
  Begin();
  const std::string first = Loaded();
  const std::string other = first == "red" ? "blue" : "red";
  Aim("points/" + other + "/hole");  // not its colour
  WaitUntil([&] { return spoken.back().starts_with("again"); }, 4);
  EXPECT_FALSE(IsIn(other));
  WaitUntil([&] { return Object("cannon").tag != "busy-object"; });
  Wait(7.8f);
  EXPECT_FALSE(Get<Sprite>("hint/hand").IsOn()) << "it counts from when the cannon is free again";
  WaitForHint(1);
  for (int i = 0; i < 4; ++i) {
    WaitUntil([&] { return Object("cannon").tag != "busy-object" && !Loaded().empty(); });
    const std::string colour = Loaded();
    Aim("points/" + colour + "/hole");
    if (i < 3) WaitUntil([&] { return IsIn(colour); }, 5);
  }
  for (int i = 0; i < 80 && spoken.back() != "outro"; ++i) world.Step(0.08);  // slow frames
  Picture("end");
  const auto isCutOff = [](const PlayRecord& one) { return one.clip.starts_with("right-") && one.stopped; };
  EXPECT_TRUE(std::ranges::none_of(WorldSounds().Plays(), isCutOff)) << "the outro waits for the praise";
  EXPECT_EQ(finished, 0);
  WaitUntil([&] { return finished == 1; });
}

TEST_F(CheaterGame1Test, WhatFliesOffTheScreenIsReplaced) {
  Speak("de", "cheater", 1);
  Begin();
  Aim(Vec2{1.3f, -5});  // over the lower edge: it is gone, and the next one comes
  Wait(1.5f);
  WaitUntil([&] { return !Loaded().empty(); }, 4);
}

}  // namespace
}  // namespace cheater::game1
