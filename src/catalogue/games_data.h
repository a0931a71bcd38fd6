// Games: their names, their rows in the menu, and what the child has finished.
#pragma once

#include <string>
#include <vector>

#include "catalogue/app_data_handler.h"

namespace catalogue::GamesData {

struct GameMeta {
  std::string episode;
  int gameIndex;
};
inline engine::PerRun<std::vector<GameMeta>> AllGames;             // of all stories, in order
inline engine::PerRun<std::vector<GamesCategory>> CategoriesData;  // the rows of the games page
inline engine::PerRun<std::vector<std::string>> BuiltInGames;      // item keys, beside the built-in episodes

bool IsBuiltIn(const std::string& episode, int gameIndex);

std::string GetItemKey(const std::string& episode, int gameIndex);           // "ants_game_2"
std::string GetGameSceneHeader(int gameIndex);                               // "Game2"
int GetGameIndexFromSceneHeader(const std::string& sceneHeader);             // and back; throws when it has no number
std::string GetBundleName(const std::string& episode, int gameIndex);        // "ants_2.scene"
std::string GetBundleCachedName(const std::string& episode, int gameIndex);  // "ants_2-scene"

bool IsCompleted(const std::string& episode, int gameIndex);
void MarkAsCompleted(const std::string& episode, int gameIndex);
void SaveAsJustCompleted(const std::string& episode, int gameIndex);
bool IsJustCompleted(const std::string& episode, int gameIndex);  // true once
bool IsNewContent(const std::string& episode, int gameIndex);
std::string GetJustCompletedGameKey(const std::string& episode, int gameIndex);
int GetCompletedGamesCount();

}  // namespace catalogue::GamesData
