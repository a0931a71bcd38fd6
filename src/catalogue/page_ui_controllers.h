// The players of videos and of stories: what they are to play is set before their scene is loaded.
#pragma once

#include <string>
#include <vector>

#include "engine/world.h"

namespace catalogue {

class VideoPageUIController : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<VideoPageUIController>> Instance;  // while its scene is open
  static inline engine::PerRun<std::string> s_currentEpisode;
  static inline engine::PerRun<std::vector<std::string>> sceneHeaders;
  static void SetupScene(const std::string& episode, std::vector<std::string> headers);

  void OnCreated() override { *Instance = this; }
  void ActionOnHomeButtonPressed();
};

// Where a story stands. It goes on from there when a game of it has been played.
namespace StoryPageDataProcessor {
inline engine::PerRun<std::string> s_currentEpisode;
inline engine::PerRun<int> s_currentStoryVideoIndex{0};
inline engine::PerRun<int> s_currentFrame{0};
void ResetProgress();
}  // namespace StoryPageDataProcessor

class StoryPageUIController : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<StoryPageUIController>> Instance;
  static inline engine::PerRun<std::vector<std::string>> sceneHeaders;
  static void SetupScene(const std::string& episode, std::vector<std::string> headers);  // another story: from its start

  void OnCreated() override { *Instance = this; }
  void ActionOnHomeButtonPressed();
};

}  // namespace catalogue
