// When the app asks for a rating, and how.
#include <gtest/gtest.h>

#include <algorithm>

#include "engagement/clock.h"
#include "engagement/rate_us.h"
#include "engagement/rating_popup_manager.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "temporary_folder.h"

using namespace engine;
using namespace engagement;

namespace {

// The clock's lambda captures nothing and reads the time from here. The constructor sets it anew,
// so no test inherits the days another one has let pass.
std::time_t g_now = 0;

class RatingTest : public testing::Test {
 protected:
  RatingTest() {
    preferences::Open(folder_ / "preferences");
    SetContentFolder("content");
    world_.draws = false;
    g_now = 1'000'000'000;
    *Clock = [] { return static_cast<double>(g_now); };
    MakeObject("rate us").Add<RateUs>();
    Wait(0.1);
    ClearDeviceRecord();
  }
  void Wait(double seconds) {
    // Sixty frames make a second, so 0.1 s is 6 steps; rounding keeps a product just under a whole
    // number from losing a frame.
    for (int frames = static_cast<int>(std::round(seconds * 60)); frames-- > 0;) StepDevice(), world_.Step();
  }
  static int Asked() {  // how often since the last time
    const auto count = std::ranges::count(DeviceRecord(), "AskForReview", &DeviceCall::kind);
    ClearDeviceRecord();
    return static_cast<int>(count);
  }
  TemporaryFolder folder_;
  World world_;
};

TEST_F(RatingTest, IsAskedForSoonAndThenSeldom) {
  using namespace RatingPopupManager;
  const auto play = [](int games) {
    while (games-- > 0) IncrementGamesPlayed();
  };
  play(1);
  EXPECT_EQ(Asked(), 0);
  play(1);
  EXPECT_EQ(Asked(), 1);
  play(10);
  EXPECT_EQ(Asked(), 0) << "not twice in three days";
  g_now += 3 * 24 * 60 * 60;
  play(9);
  // Nine games, four videos and four stories are 17 in all and still ask nothing; the fifth video
  // alone reaches its limit.
  for (int i = 0; i < 4; ++i) IncrementVideosWatched(), IncrementStoriesPassed();
  EXPECT_EQ(Asked(), 0) << "each kind counts for itself, from the last question on";
  IncrementVideosWatched();
  EXPECT_EQ(Asked(), 1);

  g_now -= 5 * 60;  // somebody has set the clock back
  play(10);
  EXPECT_EQ(Asked(), 0);
  // A time that cannot be read brings no question either, but is replaced by the present one.
  preferences::SetText("RateUsDialoguePreferencesKey_LastShownTime", "yesterday");
  play(10);
  EXPECT_EQ(Asked(), 0);
  EXPECT_EQ(preferences::Text("RateUsDialoguePreferencesKey_LastShownTime"), std::to_string(g_now));
}

TEST_F(RatingTest, AScoreMayChooseTheMomentToo) {
  RateUs& rateUs = **RateUs::instance;
  // 3 is the limit for the first question and 10 for later ones: 2 is too few, 2 + 1 asks and sets
  // the score to 0, and afterwards 9 is too few though three days have passed.
  RateUs::SetScore(2);
  rateUs.ShowIfNeeded(3, 10);
  EXPECT_EQ(Asked(), 0);
  RateUs::IncreamentScore(1);
  rateUs.ShowIfNeeded(3, 10);
  EXPECT_EQ(Asked(), 1);
  EXPECT_EQ(RateUs::GetScore(), 0);
  g_now += 3 * 24 * 60 * 60;
  RateUs::SetScore(9);
  rateUs.ShowIfNeeded(3, 10);
  EXPECT_EQ(Asked(), 0) << "who has been asked needs more";
}

TEST_F(RatingTest, IsAskedForByADialogWhereTheStoreHasNone) {
  Device().store = "amazon";
  Device().appIdentifier = "app.test";
  RatingPopupManager::IncrementStoriesPassed();
  // The dialog comes about one second after the story: not at 0.9 s, but by 1.1 s.
  Wait(0.9);
  EXPECT_FALSE(ShownAlert());
  Wait(0.2);
  ASSERT_TRUE(ShownAlert());
  EXPECT_EQ(ShownAlert()->title, "Enjoying the Pexo Vark?");
  EXPECT_EQ(ShownAlert()->message, "Please rate it on the Amazon.");
  ClearDeviceRecord();
  AnswerAlert(AlertAnswer::Positive);
  Wait(0.1);
  EXPECT_EQ(DeviceRecord(), (std::vector<DeviceCall>{{"OpenLink", {"amzn://apps/android?p=app.test"}}}));
}

}  // namespace
