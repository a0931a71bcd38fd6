// Stories: films with games between them, one for each episode.
#pragma once

#include <string>
#include <vector>

#include "catalogue/app_data_handler.h"

namespace catalogue::StoriesData {

inline engine::PerRun<std::vector<EpisodesCategory>> CategoriesData;  // the rows of the stories page

std::vector<std::string> GetStoryHeaders(const std::string& episode);  // none for an unknown episode
std::string GetItemKey(const std::string& episode);                    // "ants_story_item"

bool IsCompleted(const std::string& episode);
void MarkAsCompleted(const std::string& episode);
void SaveAsJustCompleted(const std::string& episode);
bool IsJustCompleted(const std::string& episode);  // true once
bool IsWatched(const std::string& episode);        // for more than ten seconds in all
void MarkStoryAsWatched(const std::string& episode);
bool IsNewContent(const std::string& episode);
int GetCompletedStoriesCount();
int GetWatchedStoriesCount();

// Takes over what a much earlier version of the app kept in a file of its own. Once.
void ManageOldFormatEpisodeProgress();

}  // namespace catalogue::StoriesData
