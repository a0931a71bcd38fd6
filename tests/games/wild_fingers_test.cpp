// Ten wild fingers play every game and leave it at any moment. Nothing may break, hang or stay behind.
#include <random>

#include "engine/scene/camera.h"
#include "engine/screen/input.h"
#include "games/all_games.h"
#include "play_test.h"

namespace minigame {
namespace {

constexpr int kVisits = 4;                         // the last one in German
constexpr int kShortest = 60, kLongest = 60 * 60;  // frames of a visit
constexpr int kMostFingers = 10;

class WildFingers : public PlayTest, public testing::WithParamInterface<std::string> {
 protected:
  int Any(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }
  Vec2 AnyPlace() { return ScreenSize() * Vec2{Any(0, 1000) / 1000.0f, Any(0, 1000) / 1000.0f}; }

  void SpeakGerman() {
    const std::string& scene = GetParam();  // "episodes/ants/game2/scene"
    const auto episode = scene.find('/') + 1, game = scene.find("/game");
    if (scene.find("/examples/") != scene.npos) return;  // they speak one language
    Speak("de", scene.substr(episode, game - episode), std::stoi(scene.substr(game + 5)));
  }

  void Scribble() {
    Input& input = Input::Now();
    const int finger = Any(0, kMostFingers - 1);
    switch (Any(0, 9)) {
      case 0:
      case 1:
      case 2: input.PutDown(AnyPlace()); break;
      case 3:
      case 4: input.Lift(finger); break;
      case 5:
        if (Any(0, 50) == 0) input.CancelAll();
        break;
      case 6:
        if (Any(0, 100) == 0) world.TellPause(true), world.TellPause(false);
        break;
      default: input.MoveTo(finger, AnyPlace());
    }
    world.Step();
  }

 private:
  std::mt19937 random_{7};
};

TEST(WildFingersTest, FindGames) { EXPECT_GT(AllGames().size(), 100); }

TEST_P(WildFingers, BreakNothing) {
  for (int visit = 0; visit < kVisits && !HasFailure(); ++visit) {
    world.Random().seed(static_cast<unsigned>(visit));
    finished = 0;
    if (visit == kVisits - 1) SpeakGerman();
    Open(GetParam());
    for (int frames = Any(kShortest, kLongest); frames > 0; --frames) Scribble();
    EXPECT_LE(finished, 1) << "a game ends once";
    Leave();
  }
}

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(WildFingers);
INSTANTIATE_TEST_SUITE_P(Games, WildFingers, testing::ValuesIn(AllGames()), NameOfGame);

}  // namespace
}  // namespace minigame
