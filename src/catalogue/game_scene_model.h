// Which game is played now. Filled before its scene is loaded, and kept until the next one.
#pragma once

#include <string>

#include "engine/scene/scene_file.h"
#include "engine/scene/world.h"

namespace catalogue::GameSceneModel {

inline engine::PerRun<std::string> s_currentEpisode;
inline engine::PerRun<int> s_currentGameIndex{0};  // within its episode
inline engine::PerRun<bool> s_isStoryGame{false};  // between the films of a story, not from the menu
inline engine::PerRun<bool> s_isGameCompleted{false};

// From now on "Game1" is the scene of this episode.
inline void SetupGameSceneData(const std::string& episode, int gameIndex, bool isStoryGame) {
  *s_currentEpisode = episode;
  *s_currentGameIndex = gameIndex;
  *s_isStoryGame = isStoryGame;
  engine::LookForScenesIn("episodes/" + episode);
}
inline void ResetGameCompletionStatus() { *s_isGameCompleted = false; }
inline void RegisterGameCompleted() { *s_isGameCompleted = true; }

}  // namespace catalogue::GameSceneModel
