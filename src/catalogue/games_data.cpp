/*
 * Answers questions about single games, each known by its episode and its index there. Progress
 * goes through one ProgressRecord per game, and names are built by the shared bundle helpers, so
 * the forms agree with those used elsewhere. The lists it searches are filled by AppDataHandler
 * and are empty before that.
 */
#include "catalogue/games_data.h"

#include <algorithm>

#include "catalogue/bundle_names.h"
#include "catalogue/episode_utils.h"
#include "catalogue/progress_record.h"

namespace catalogue::GamesData {

using namespace engine;

// Every progress function here takes its record from this one place, so they all mean the same
// item.
static ProgressRecord GameRecord(const std::string& episode, int gameIndex) {
  return RecordOf({ItemType::Game, episode, gameIndex});
}

// A game is built in with its whole episode or by its own entry in BuiltInGames.
bool IsBuiltIn(const std::string& episode, int gameIndex) {
  return AppDataHandler::IsEpisodeBuiltIn(episode) ||
         std::ranges::find(*BuiltInGames, GetItemKey(episode, gameIndex)) != BuiltInGames->end();
}

// Game 2 of "ants" gives "ants_game_2". BuiltInGames holds keys made by this function, so both
// sides change together.
std::string GetItemKey(const std::string& episode, int gameIndex) {
  return episode + "_game_" + std::to_string(gameIndex);
}
// The reverse of GetGameIndexFromSceneHeader: 3 gives "Game3", and that reads back as 3.
std::string GetGameSceneHeader(int gameIndex) { return "Game" + std::to_string(gameIndex); }
int GetGameIndexFromSceneHeader(const std::string& sceneHeader) {
  return EpisodeUtils::GetGameIndexFromSceneHeader(sceneHeader);
}
std::string GetBundleName(const std::string& episode, int gameIndex) {
  return SceneBundle(episode, gameIndex).FileName();
}
// "ants_2-scene", where GetBundleName gives "ants_2.scene"; the cache has to be asked with this
// form.
std::string GetBundleCachedName(const std::string& episode, int gameIndex) {
  return SceneBundle(episode, gameIndex).CachedName();
}

bool IsCompleted(const std::string& episode, int gameIndex) { return GameRecord(episode, gameIndex).IsCompleted(); }
void MarkAsCompleted(const std::string& episode, int gameIndex) { GameRecord(episode, gameIndex).MarkAsCompleted(); }
void SaveAsJustCompleted(const std::string& episode, int gameIndex) {
  GameRecord(episode, gameIndex).SaveAsJustCompleted();
}
bool IsJustCompleted(const std::string& episode, int gameIndex) {
  return GameRecord(episode, gameIndex).IsJustCompleted();
}
bool IsNewContent(const std::string& episode, int gameIndex) {
  return MenuItemUtils::IsNewContent({ItemType::Game, episode, gameIndex});
}
std::string GetJustCompletedGameKey(const std::string& episode, int gameIndex) {
  return GameRecord(episode, gameIndex).justCompletedMark;
}
// Counts entries of AllGames, which come from the stories: a game that stands in no story is not
// counted, and one listed twice counts twice.
int GetCompletedGamesCount() {
  return static_cast<int>(
      std::ranges::count_if(*AllGames, [](const GameMeta& game) { return IsCompleted(game.episode, game.gameIndex); }));
}

}  // namespace catalogue::GamesData
