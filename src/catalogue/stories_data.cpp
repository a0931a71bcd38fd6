#include "catalogue/stories_data.h"

#include <algorithm>

#include "catalogue/progress_record.h"
#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "toolkit/scene/constants.h"

namespace catalogue::StoriesData {

using namespace engine;

namespace {
ProgressRecord StoryRecord(const std::string& episode) {
  return {episode + "-story-completed", toolkit::Constants::s_JustCompletedStoryKey, episode};
}
std::string StoryWatchedKey(const std::string& episode) { return episode + "-story-watched"; }
}  // namespace

std::vector<std::string> GetStoryHeaders(const std::string& episode) {
  const EpisodeMeta* meta = AppDataHandler::FindEpisode(episode);
  return meta ? meta->storyList : std::vector<std::string>();
}
std::string GetItemKey(const std::string& episode) { return episode + "_story_item"; }

bool IsCompleted(const std::string& episode) { return StoryRecord(episode).IsCompleted(); }
void MarkAsCompleted(const std::string& episode) { StoryRecord(episode).MarkAsCompleted(); }
void SaveAsJustCompleted(const std::string& episode) { StoryRecord(episode).SaveAsJustCompleted(); }
bool IsJustCompleted(const std::string& episode) { return StoryRecord(episode).IsJustCompleted(); }
bool IsWatched(const std::string& episode) { return preferences::Has(StoryWatchedKey(episode)); }
void MarkStoryAsWatched(const std::string& episode) { preferences::SetInt(StoryWatchedKey(episode), 1); }
bool IsNewContent(const std::string& episode) {
  return AppDataHandler::IsNewestEpisode(episode) && !IsCompleted(episode);
}
int GetCompletedStoriesCount() {
  return static_cast<int>(std::ranges::count_if(AppDataHandler::GetAllEpisodes(), IsCompleted));
}
int GetWatchedStoriesCount() {
  return static_cast<int>(std::ranges::count_if(AppDataHandler::GetAllEpisodes(), IsWatched));
}

void ManageOldFormatEpisodeProgress() {
  if (preferences::Has(toolkit::Constants::s_OldStoryProgressSavedKey)) return;
  const auto text = ReadWholeFile(toolkit::Constants::GetOldProgressFilePath());
  if (!text) return;
  try {
    const Json older = Json::Parse(*text, "gameProgress.json");
    for (const auto& [episode, progress] : older.Members()) {
      if (progress.NumberOr("episodeProgress", 0) == 1) MarkAsCompleted(episode);
      if (preferences::Int("completed_episode_" + episode) == 1) MarkStoryAsWatched(episode);
    }
    preferences::SetInt(toolkit::Constants::s_OldStoryProgressSavedKey, 1);
  } catch (const JsonError& error) {
    LogWarning(std::string("The older progress can't be read: ") + error.what());
  }
}

}  // namespace catalogue::StoriesData
