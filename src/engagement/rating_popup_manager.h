// Counts finished games, videos and stories, and asks for a rating in the store when it is time: first after two games,
// one video or one story, later after ten games, five videos or five stories.
#pragma once

namespace engagement::RatingPopupManager {

void IncrementGamesPlayed();
void IncrementStoriesPassed();
void IncrementVideosWatched();

void CheckRatingCondition(int currentValue, int initialThreshold, int repeatThreshold);
void ResetCounters();

}  // namespace engagement::RatingPopupManager
