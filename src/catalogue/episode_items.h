// What a child has done with the items of which each episode has one: its video (VideosData) and its story (StoriesData).
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "catalogue/app_data_handler.h"
#include "catalogue/menu_item_data.h"
#include "catalogue/progress_record.h"
#include "engine/machine/store.h"

namespace catalogue {

template <ItemType kKind>
class EpisodeItems {
 public:
  static inline engine::PerRun<std::vector<EpisodesCategory>> CategoriesData;  // the rows of their page

  static bool IsCompleted(const std::string& episode) { return RecordOf({kKind, episode}).IsCompleted(); }
  static void MarkAsCompleted(const std::string& episode) { RecordOf({kKind, episode}).MarkAsCompleted(); }
  static void SaveAsJustCompleted(const std::string& episode) { RecordOf({kKind, episode}).SaveAsJustCompleted(); }
  static bool IsJustCompleted(const std::string& episode) { return RecordOf({kKind, episode}).IsJustCompleted(); }
  static bool IsNewContent(const std::string& episode) { return MenuItemUtils::IsNewContent({kKind, episode}); }
  static bool IsWatched(const std::string& episode) {  // for more than ten seconds in all
    return engine::preferences::Has(WatchedKey(episode));
  }

 protected:
  static std::string WatchedKey(const std::string& episode) {
    return episode + (kKind == ItemType::Video ? "-video-watched" : "-story-watched");
  }
  static int Count(bool (*is)(const std::string& episode)) {
    return static_cast<int>(std::ranges::count_if(AppDataHandler::GetAllEpisodes(), is));
  }
};

}  // namespace catalogue
