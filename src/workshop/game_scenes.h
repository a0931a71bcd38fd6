// A data asset for developers: which games and episodes the catalogue's tables name.
//
//   {"_gamesCategoriesData": "catalogue/games.json", "_episodeDatabase": "catalogue/episodes.json"}
//
//   scenes->ReloadGames();
//   for (const std::string& episode : scenes->EpisodeNames()) ...
#pragma once

#include <string>
#include <vector>

#include "catalogue/app_data_handler.h"
#include "engine/scene/fields.h"

namespace AgregateTest {

struct GameComparer {
  bool operator()(const catalogue::GameData& a, const catalogue::GameData& b) const {
    return a.episode == b.episode && a.gameIndex == b.gameIndex;
  }
};

struct SelectedEpisode {
  std::string Name;
  void Fields(engine::FieldList& f) { f("Name", Name); }
};

class GameScenes {
 public:
  void Fields(engine::FieldList& f);
  void ReloadGames();                             // each game once, in the order of the menu's rows
  std::vector<std::string> EpisodeNames() const;  // of the games, in order of the alphabet

  std::string SceneNamePattern;
  std::vector<SelectedEpisode> SelectedEpisodes;
  std::vector<catalogue::GameData> GamesData;
  std::vector<std::string> EpisodesData;

 private:
  std::string _gamesCategoriesData, _episodeDatabase;  // the tables' paths in the content; empty: missing
};

}  // namespace AgregateTest
