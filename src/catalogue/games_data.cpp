#include "catalogue/games_data.h"

#include <algorithm>

#include "catalogue/bundle_names.h"
#include "catalogue/episode_utils.h"
#include "catalogue/progress_record.h"
#include "engine/machine/store.h"
#include "toolkit/scene/constants.h"

namespace catalogue::GamesData {

using namespace engine;

namespace {
std::string GameKey(const std::string& episode, int gameIndex, const std::string& end) {
  return episode + "-game" + std::to_string(gameIndex) + end;
}
ProgressRecord GameRecord(const std::string& episode, int gameIndex) {
  return {GameKey(episode, gameIndex, "-completed"), toolkit::Constants::s_JustCompletedGameKey,
          GetJustCompletedGameKey(episode, gameIndex)};
}
}  // namespace

bool IsBuiltIn(const std::string& episode, int gameIndex) {
  return AppDataHandler::IsEpisodeBuiltIn(episode) ||
         std::ranges::find(*BuiltInGames, GetItemKey(episode, gameIndex)) != BuiltInGames->end();
}

std::string GetItemKey(const std::string& episode, int gameIndex) {
  return episode + "_game_" + std::to_string(gameIndex);
}
std::string GetGameSceneHeader(int gameIndex) { return "Game" + std::to_string(gameIndex); }
int GetGameIndexFromSceneHeader(const std::string& sceneHeader) {
  return EpisodeUtils::GetGameIndexFromSceneHeader(sceneHeader);
}
std::string GetBundleName(const std::string& episode, int gameIndex) {
  return SceneBundle(episode, gameIndex).FileName();
}
std::string GetBundleCachedName(const std::string& episode, int gameIndex) {
  return SceneBundle(episode, gameIndex).CachedName();
}

bool IsCompleted(const std::string& episode, int gameIndex) {
  const ProgressRecord record = GameRecord(episode, gameIndex);
  if (record.IsCompleted()) return true;
  const std::string olderKey = episode + "-" + GetGameSceneHeader(gameIndex);
  if (!preferences::Has(olderKey)) return false;
  preferences::Delete(olderKey);
  record.MarkAsCompleted();
  return true;
}
void MarkAsCompleted(const std::string& episode, int gameIndex) { GameRecord(episode, gameIndex).MarkAsCompleted(); }
void SaveAsJustCompleted(const std::string& episode, int gameIndex) {
  if (!IsCompleted(episode, gameIndex)) GameRecord(episode, gameIndex).SaveAsJustCompleted();
}
bool IsJustCompleted(const std::string& episode, int gameIndex) {
  return GameRecord(episode, gameIndex).IsJustCompleted();
}
bool IsNewContent(const std::string& episode, int gameIndex) {
  return AppDataHandler::IsNewestEpisode(episode) && !IsCompleted(episode, gameIndex);
}
std::string GetJustCompletedGameKey(const std::string& episode, int gameIndex) {
  return GameKey(episode, gameIndex, "-justCompleted");
}
int GetCompletedGamesCount() {
  return static_cast<int>(
      std::ranges::count_if(*AllGames, [](const GameMeta& game) { return IsCompleted(game.episode, game.gameIndex); }));
}

}  // namespace catalogue::GamesData
