/*
 * Hands an episode and its scene headers to the players of videos and stories through static
 * state, which can be set before a player exists. Both players leave for the main menu by the same
 * function. A story's video index and frame survive when the same episode is set up again and go
 * back to zero for another.
 */
#include "catalogue/page_ui_controllers.h"

#include "delivery/episode_bundle_download_service.h"
#include "engine/log.h"
#include "shell/constants.h"
#include "shell/scene_transition.h"

namespace catalogue {

using namespace engine;

static const Registered<VideoPageUIController> kVideoPageUIController("catalogue/VideoPageUIController");
static const Registered<StoryPageUIController> kStoryPageUIController("catalogue/StoryPageUIController");

static void GoToMainMenu() {
  (*delivery::EpisodeBundleDownloadService::Instance)->DisableSceneLaunch();
  shell::SceneTransition::_instance().LoadSceneAsyncWithTransition(shell::Constants::s_mainMenu, 1, Colour{0, 0, 0, 1});
}

void VideoPageUIController::SetupScene(const std::string& episode, std::vector<std::string> headers) {
  *s_currentEpisode = episode;
  *sceneHeaders = std::move(headers);
}

void VideoPageUIController::ActionOnHomeButtonPressed() { GoToMainMenu(); }

void StoryPageDataProcessor::ResetProgress() {
  Log("PROGRESS RESET");
  *s_currentStoryVideoIndex = 0;
  *s_currentFrame = 0;
}

void StoryPageUIController::SetupScene(const std::string& episode, std::vector<std::string> headers) {
  // Compare before the next line overwrites the episode, or another story would start at the last
  // one's index and frame.
  if (episode != *StoryPageDataProcessor::s_currentEpisode) StoryPageDataProcessor::ResetProgress();
  *StoryPageDataProcessor::s_currentEpisode = episode;
  *sceneHeaders = std::move(headers);
}

void StoryPageUIController::ActionOnHomeButtonPressed() { GoToMainMenu(); }

}  // namespace catalogue
