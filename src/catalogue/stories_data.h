// Stories: films with games between them, one for each episode.
#pragma once

#include <string>
#include <vector>

#include "catalogue/episode_items.h"

namespace catalogue {

class StoriesData : public EpisodeItems<ItemType::Story> {
 public:
  static std::vector<std::string> GetStoryHeaders(const std::string& episode);  // none for an unknown episode
  static std::string GetItemKey(const std::string& episode) { return episode + "_story_item"; }

  static void MarkStoryAsWatched(const std::string& episode) { engine::preferences::SetInt(WatchedKey(episode), 1); }
  static int GetCompletedStoriesCount() { return Count(&IsCompleted); }
  static int GetWatchedStoriesCount() { return Count(&IsWatched); }

  // Takes over what a much earlier version of the app kept in a file of its own. Once.
  static void ManageOldFormatEpisodeProgress();
};

}  // namespace catalogue
