/*
 * Keeps three counters in the preferences and compares the one just raised with its threshold. The
 * counters are not added together, but when one gets there all three go back to 0.
 */
#include "engagement/rating_popup_manager.h"

#include "engagement/rate_us.h"
#include "engine/machine/store.h"

namespace engagement::RatingPopupManager {

using namespace engine;

constexpr const char *kGames = "GamesPlayed", *kStories = "StoriesPassed", *kVideos = "VideosWatched",
                     *kFirstShown = "FirstRatingShown";

static void Increment(const char* counter, int initialThreshold, int repeatThreshold) {
  const int value = preferences::Int(counter) + 1;
  preferences::SetInt(counter, value);
  CheckRatingCondition(value, initialThreshold, repeatThreshold);
}

void IncrementGamesPlayed() { Increment(kGames, 2, 10); }
void IncrementStoriesPassed() { Increment(kStories, 1, 5); }
void IncrementVideosWatched() { Increment(kVideos, 1, 5); }

void CheckRatingCondition(int currentValue, int initialThreshold, int repeatThreshold) {
  const bool isFirst = preferences::Int(kFirstShown) != 1;
  // For videos, 1 is enough at first; after that 1 to 4 return here and 5 goes on.
  if (currentValue < (isFirst ? initialThreshold : repeatThreshold)) return;
  // RateUs has its own time limit and may stay silent; the counters begin anew all the same.
  if (const auto rateUs = *RateUs::instance) rateUs->ShowRateUsPopup(false);
  preferences::SetInt(kFirstShown, 1);
  ResetCounters();
}

void ResetCounters() {
  for (const char* counter : {kGames, kStories, kVideos}) preferences::SetInt(counter, 0);
}

}  // namespace engagement::RatingPopupManager
