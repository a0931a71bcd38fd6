/*
 * Looks up the scene headers of an episode's videos and chooses, once in a run, the name ending
 * that fits the screen.
 */
#include "catalogue/videos_data.h"

#include "engine/scene/camera.h"

namespace catalogue {

using namespace engine;

static PerRun<std::string> s_currentResolution;  // empty until it is needed

std::vector<std::string> VideosData::GetVideoHeaders(const std::string& episode) {
  const EpisodeMeta* meta = AppDataHandler::FindEpisode(episode);
  return meta ? meta->videosList : std::vector<std::string>();
}

std::string VideosData::DefineVideoResolution() {
  if (s_currentResolution->empty()) {
    // One side is enough: 1920x1080 and 800x1080 give "_1080p", 1280x720 gives "_720p" and
    // 1024x600 gives "_480p".
    const Vec2 screen = ScreenSize();
    *s_currentResolution = screen.x > 1919 || screen.y >= 1080 ? "_1080p"
                           : screen.x > 1279 || screen.y > 719 ? "_720p"
                                                               : "_480p";
  }
  return *s_currentResolution;
}

}  // namespace catalogue
