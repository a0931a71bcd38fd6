/*
 * Builds lists of games and episodes from two JSON tables in the content. ReloadGames fills both
 * lists, and EpisodeNames works on the games found there, so it yields nothing before the first
 * reload. EpisodesData comes from the episode table alone and may name other episodes than the
 * games do.
 */
#include "workshop/game_scenes.h"

#include <algorithm>
#include <set>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"

namespace AgregateTest {

using namespace engine;

void GameScenes::Fields(FieldList& f) {
  f("SceneNamePattern", SceneNamePattern)("SelectedEpisodes", SelectedEpisodes);
  f("_gamesCategoriesData", _gamesCategoriesData)("_episodeDatabase", _episodeDatabase);
}

void GameScenes::ReloadGames() {
  // Each missing path gets its own message before the return below, which leaves the old lists in
  // place.
  if (_gamesCategoriesData.empty()) LogError("Load categories data");
  if (_episodeDatabase.empty()) LogError("Load episode database");
  if (_gamesCategoriesData.empty() || _episodeDatabase.empty()) return;

  const Json rows = ReadContentAsJson(_gamesCategoriesData), episodes = ReadContentAsJson(_episodeDatabase);
  GamesData.clear();
  for (const Json& row : rows["categories"].Items())
    for (const Json& each : row["games"].Items()) {
      const catalogue::GameData game{each["episode"].Text(), static_cast<int>(each["gameIndex"].Whole()),
                                     each.TextOr("category", "")};
      const auto isSame = [&](const catalogue::GameData& other) { return GameComparer()(game, other); };
      // A game that stands in several categories keeps the first one: the same episode and
      // gameIndex under a later category are skipped.
      if (std::ranges::none_of(GamesData, isSame)) GamesData.push_back(game);
    }
  EpisodesData.clear();
  for (const auto& [episode, meta] : episodes["episodeMeta"].Members()) EpisodesData.push_back(episode);
}

std::vector<std::string> GameScenes::EpisodeNames() const {
  // The set both sorts the names and drops repeated ones.
  std::set<std::string> names;
  for (const catalogue::GameData& game : GamesData) names.insert(game.episode);
  return {names.begin(), names.end()};
}

}  // namespace AgregateTest
