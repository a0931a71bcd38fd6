// Videos: an episode's films, played one after the other. Their bundles come in the resolution that suits the screen.
#pragma once

#include <string>
#include <vector>

#include "catalogue/app_data_handler.h"

namespace catalogue::VideosData {

inline engine::PerRun<std::vector<EpisodesCategory>> CategoriesData;  // the rows of the videos page

// How resolutions end the names of bundles. Wherever one is asked for, the empty one stands for this device's.
inline const std::vector<std::string> s_resolutions = {"", "_480p", "_720p", "_1080p"};

std::vector<std::string> GetVideoHeaders(const std::string& episode);  // none for an unknown episode
std::string GetItemKey(const std::string& episode);                    // "ants_video_item"

std::string DefineVideoResolution();  // by the screen as it is at the first call, then the same for the whole run

bool IsCompleted(const std::string& episode);
void MarkAsCompleted(const std::string& episode);
void SaveAsJustCompleted(const std::string& episode);
bool IsJustCompleted(const std::string& episode);  // true once
bool IsWatched(const std::string& episode);        // for more than ten seconds in all
void MarkVideoAsWatched(const std::string& episode);
bool IsNewContent(const std::string& episode);
int GetCompletedVideosCount();
int GetWatchedVideosCount();

}  // namespace catalogue::VideosData
