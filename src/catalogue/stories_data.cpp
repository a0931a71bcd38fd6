/*
 * Looks up the scene headers of a story and carries progress from an older JSON file over into the
 * preferences.
 */
#include "catalogue/stories_data.h"

#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "toolkit/scene/constants.h"

namespace catalogue {

using namespace engine;

std::vector<std::string> StoriesData::GetStoryHeaders(const std::string& episode) {
  const EpisodeMeta* meta = AppDataHandler::FindEpisode(episode);
  return meta ? meta->storyList : std::vector<std::string>();
}

void StoriesData::ManageOldFormatEpisodeProgress() {
  // The key is set after the whole file has been gone through. With no file, or one that fails to
  // parse, it stays unset and the next call tries again.
  if (preferences::Has(toolkit::Constants::s_OldStoryProgressSavedKey)) return;
  const auto text = ReadWholeFile(toolkit::Constants::GetOldProgressFilePath());
  if (!text) return;
  try {
    const Json older = Json::Parse(*text, "gameProgress.json");
    for (const auto& [episode, progress] : older.Members()) {
      // An episodeProgress of exactly 1 counts as completed; 0.5 or a missing number does not.
      // Watched is decided separately, by a preference.
      if (progress.NumberOr("episodeProgress", 0) == 1) MarkAsCompleted(episode);
      if (preferences::Int("completed_episode_" + episode) == 1) MarkStoryAsWatched(episode);
    }
    preferences::SetInt(toolkit::Constants::s_OldStoryProgressSavedKey, 1);
  } catch (const JsonError& error) {
    LogWarning(std::string("The older progress can't be read: ") + error.what());
  }
}

}  // namespace catalogue
