// Ten wild fingers play every game and leave it at any moment. Nothing may break, hang or stay behind.
#include "games/all_games.h"
#include "wild_hands.h"

namespace minigame {
namespace {

constexpr int kVisits = 4;                         // the last one in German
constexpr int kShortest = 60, kLongest = 60 * 60;  // frames of a visit

class WildFingers : public PlayTest, public testing::WithParamInterface<std::string> {};

TEST(WildFingersTest, FindGames) {
  const auto has = [](const char* game) {
    return IsBuilt(engine::ContentFolder() + "/episodes/" + game + "/scene.json");
  };
  EXPECT_GT(AllGames().size(), has("ants/game1") && has("woodwork/game1") ? 100 : 0) << "or some episodes alone";
}

TEST_P(WildFingers, BreakNothing) {
  WildHands hands(7);
  for (int visit = 0; visit < kVisits && !HasFailure(); ++visit) {
    world.Random().seed(static_cast<unsigned>(visit));
    finished = 0;
    if (visit == kVisits - 1) SpeakGerman(*this, GetParam());
    Open(GetParam());
    for (int frames = hands.Any(kShortest, kLongest); frames > 0; --frames) hands.Scribble();
    EXPECT_LE(finished, 1) << "a game ends once";
    Leave();
  }
}

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(WildFingers);
INSTANTIATE_TEST_SUITE_P(Games, WildFingers, testing::ValuesIn(AllGames()), NameOfGame);

}  // namespace
}  // namespace minigame
