#include "catalogue/videos_data.h"

#include <algorithm>

#include "catalogue/progress_record.h"
#include "engine/machine/store.h"
#include "engine/scene/camera.h"
#include "toolkit/scene/constants.h"

namespace catalogue::VideosData {

using namespace engine;

namespace {
PerRun<std::string> s_currentResolution;  // empty until it is needed

ProgressRecord VideoRecord(const std::string& episode) {
  return {episode + "-video-completed", toolkit::Constants::s_JustCompletedVideoKey, episode};
}
std::string VideoWatchedKey(const std::string& episode) { return episode + "-video-watched"; }
}  // namespace

std::vector<std::string> GetVideoHeaders(const std::string& episode) {
  const EpisodeMeta* meta = AppDataHandler::FindEpisode(episode);
  return meta ? meta->videosList : std::vector<std::string>();
}
std::string GetItemKey(const std::string& episode) { return episode + "_video_item"; }

std::string DefineVideoResolution() {
  if (s_currentResolution->empty()) {
    const Vec2 screen = ScreenSize();
    *s_currentResolution = screen.x > 1919 || screen.y >= 1080 ? "_1080p"
                           : screen.x > 1279 || screen.y > 719 ? "_720p"
                                                               : "_480p";
  }
  return *s_currentResolution;
}

bool IsCompleted(const std::string& episode) { return VideoRecord(episode).IsCompleted(); }
void MarkAsCompleted(const std::string& episode) { VideoRecord(episode).MarkAsCompleted(); }
void SaveAsJustCompleted(const std::string& episode) { VideoRecord(episode).SaveAsJustCompleted(); }
bool IsJustCompleted(const std::string& episode) { return VideoRecord(episode).IsJustCompleted(); }
bool IsWatched(const std::string& episode) { return preferences::Has(VideoWatchedKey(episode)); }
void MarkVideoAsWatched(const std::string& episode) { preferences::SetInt(VideoWatchedKey(episode), 1); }
bool IsNewContent(const std::string& episode) {
  return AppDataHandler::IsNewestEpisode(episode) && !IsCompleted(episode);
}
int GetCompletedVideosCount() {
  return static_cast<int>(std::ranges::count_if(AppDataHandler::GetAllEpisodes(), IsCompleted));
}
int GetWatchedVideosCount() {
  return static_cast<int>(std::ranges::count_if(AppDataHandler::GetAllEpisodes(), IsWatched));
}

}  // namespace catalogue::VideosData
