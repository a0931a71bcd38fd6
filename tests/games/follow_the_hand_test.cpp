// A child who listens to all that is said, and then does nothing but copy the hand that helps, wins. It speaks German:
// each game's own test plays it in English. The thumb that holds the tablet trembles on the glass all the while.
#include <set>

#include "engine/machine/content.h"
#include "engine/scene/camera.h"
#include "games/all_games.h"
#include "minigame/game_audio_manager.h"
#include "minigame/hint_controller.h"

namespace minigame {
namespace {

constexpr float kPatience = 90;    // seconds without a hand
constexpr int kMostStrokes = 100;  // of a game

class FollowTheHand : public PlayTest, public testing::WithParamInterface<std::string> {
 protected:
  using Stroke = std::vector<Vec2>;  // where the hand was in each frame

  static Ref<Sprite> Hand() { return HintController::Instance()->hintSpriteRenderer; }

  std::vector<Stroke> Watch() {
    std::vector<Stroke> strokes;
    for (bool wasSeen = false; finished == 0 && Hand()->IsOn(); Wait(0)) {
      const bool isSeen = Hand()->Alpha() == 1;
      if (isSeen && !wasSeen) strokes.emplace_back();
      if (isSeen) strokes.back().push_back(HintController::Instance()->Object().Position().XY());
      wasSeen = isSeen;
    }
    return strokes;
  }

  void Copy(const Stroke& stroke) {
    const int finger = Press(stroke.front());
    for (const Vec2 place : stroke) Move(finger, place, 0);
    Lift(finger);
  }
};

// There the hand stays away while any finger is on the glass; in the photo hunt only the first finger counts.
static bool NeedsAnEmptyGlass(const std::string& scene) {
  static const std::set<std::string> kGames{"cheater/game1", "christmasstar/game1", "episode36/game3",
                                            "nature/game1",  "night/game1",         "safety/game1"};
  return kGames.contains(scene.substr(9, scene.rfind('/') - 9));
}

TEST_P(FollowTheHand, Wins) {
  double saidUntil = 0;
  OnVoiceOver->Add([&](const ClipPtr& line) {
    EXPECT_GT(world.Time() + 0.2, saidUntil) << "the line before \"" << line->Name() << "\" was not said to its end";
    saidUntil = world.Time() + line->Seconds();
  });
  SpeakGerman(*this, GetParam());
  Open(GetParam());
  if (!NeedsAnEmptyGlass(GetParam())) LayThumb();
  int strokes = 0;
  while (finished == 0) {
    WaitUntil([&] { return finished > 0 || (Hand()->IsOn() && Hand()->Alpha() > 0); }, kPatience);
    for (const Stroke& stroke : Watch()) {
      const Vec2 from = stroke.front(), to = stroke.back();
      ASSERT_LT(++strokes, kMostStrokes) << "After \"" << spoken.back() << "\" the hand goes again and again from "
                                         << from.x << ", " << from.y << " to " << to.x << ", " << to.y;
      WaitUntil([&] { return world.Time() > saidUntil + 1; });
      Copy(stroke);
    }
  }
}

TEST_P(FollowTheHand, MayLeaveInTheMiddle) {
  for (const bool letsGo : {false, true}) {
    Open(GetParam());
    WaitUntil([&] { return Hand()->IsOn() && Hand()->Alpha() > 0; }, kPatience);
    Stroke stroke = Watch().front();
    if (letsGo) {
      Copy(stroke);
      Wait(0.3f);
    } else {
      stroke.resize(stroke.size() / 2 + 1);
      const int finger = Press(stroke.front());
      for (const Vec2 place : stroke) Move(finger, place, 0);
    }
    Leave();  // while the thing is in the hand, and while it finds its place
  }
}

std::vector<std::string> GamesWithAHand() {
  // Where a picture is painted or a thing wiped, it shows one stroke of many; which cards to turn, but not all of them,
  // or no stone before them; which ball to kick, but not when; the next piece, but not after one that slipped on alone.
  static const std::set<std::string> kShowsAPart{"art/game2",
                                                 "art/game3",
                                                 "autumn/game1",
                                                 "coloradobeetle/game1",
                                                 "coloradobeetle/game3",
                                                 "babytooth/game1",
                                                 "friendsday/game2",
                                                 "halloween/game2",
                                                 "time/game2"};
  std::vector<std::string> games = AllGames();
  std::erase_if(games, [](const std::string& game) {
    const std::string scene = *ReadContent(game + ".json");
    const bool hasHand =
        scene.find("templates/hint") != std::string::npos || scene.find("templates/stage") != std::string::npos;
    return !hasHand || kShowsAPart.contains(game.substr(9, game.rfind('/') - 9));
  });
  return games;
}

GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(FollowTheHand);
INSTANTIATE_TEST_SUITE_P(Games, FollowTheHand, testing::ValuesIn(GamesWithAHand()), NameOfGame);

}  // namespace
}  // namespace minigame
