// Names that several parts of the app share.
#pragma once

#include <string>

#include "engine/machine/files.h"

namespace toolkit::Constants {

// Scenes.
inline constexpr const char *s_introScene = "IntroScene", *s_mainMenu = "MainMenu", *s_forParentsScene = "ForParents",
                            *s_videoPlayerScene = "VideoPlayer", *s_storyPlayerScene = "StoryPlayer",
                            *s_shelfScene = "ShelfScene";
inline std::string GetGameScene(int gameIndex) { return "Game" + std::to_string(gameIndex); }  // in every episode

// Keys of preferences.
inline constexpr const char *s_JustCompletedVideoKey = "is_just_completed_video",
                            *s_JustCompletedGameKey = "is_just_completed_game",
                            *s_JustCompletedStoryKey = "is_just_completed_story",
                            *s_OldStoryProgressSavedKey = "old-format-story-progress-handled";

inline constexpr int s_videoWatchedThreshold = 10, s_storyWatchedThreshold = 10;

// Where an older version of the app kept what the child had finished.
inline std::string GetOldProgressFilePath() { return engine::DataFolder() + "/gameProgress.json"; }

}  // namespace toolkit::Constants
