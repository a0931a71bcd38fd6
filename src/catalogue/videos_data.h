// Videos: an episode's films, played one after the other. Their bundles come in the resolution that suits the screen.
#pragma once

#include <string>
#include <vector>

#include "catalogue/episode_items.h"

namespace catalogue {

class VideosData : public EpisodeItems<ItemType::Video> {
 public:
  // How resolutions end the names of bundles. Wherever one is asked for, the empty one stands for this device's.
  static inline const std::vector<std::string> s_resolutions = {"", "_480p", "_720p", "_1080p"};

  static std::vector<std::string> GetVideoHeaders(const std::string& episode);  // none for an unknown episode
  static std::string GetItemKey(const std::string& episode) { return episode + "_video_item"; }

  static std::string DefineVideoResolution();  // by the screen as it is at the first call, then the same for the run

  static void MarkVideoAsWatched(const std::string& episode) { engine::preferences::SetInt(WatchedKey(episode), 1); }
  static int GetCompletedVideosCount() { return Count(&IsCompleted); }
  static int GetWatchedVideosCount() { return Count(&IsWatched); }
};

}  // namespace catalogue
