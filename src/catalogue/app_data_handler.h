// The catalogue: which episodes there are, which films and games each one has, and what the menu's three pages list.
// It stands in five JSON files of content/catalogue/, whose keys are the names of the fields below.
//
//   AppDataHandler::FindEpisode("ants")->storyList      "video-part-1", "Game1", "video-part-2"
#pragma once

#include <string>
#include <vector>

#include "engine/base/events.h"
#include "engine/base/json.h"
#include "engine/scene/scene.h"
#include "engine/scene/world.h"

namespace catalogue {

struct EpisodeMeta {
  std::string episodeName;
  int releaseNumber = 0;
  // Scene headers in playing order: "video-part-2", "game-video-1" and, in stories, "Game3".
  std::vector<std::string> videosList, storyList;
};

struct GameData {
  std::string episode;
  int gameIndex = 0;     // within the episode, from 1
  std::string category;  // the key of the row that it was written for
};

struct EpisodesCategory {  // a row of the videos page or of the stories page
  std::string key, name;
  std::vector<std::string> episodes;
};

struct GamesCategory {
  std::string key, name;
  std::vector<GameData> games;
};

class AppDataHandler : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<AppDataHandler>> Instance;

  // Filled when the component starts, then the same for the whole run.
  static inline engine::PerRun<std::vector<EpisodeMeta>> EpisodeDatabase;  // in the order of the file
  static inline engine::PerRun<std::vector<std::string>> allEpisodes;      // those that have films
  static inline engine::PerRun<std::vector<std::string>> BuiltInEpisodes;  // nothing of them is downloaded
  static inline engine::PerRun<std::string> s_newestEpisode;

  static inline engine::PerRun<engine::Event<>> OnCatalogueRead;  // once a run, when all of this is filled

  static inline engine::PerRun<bool> IsNewScrollValues{true};       // until the menu has dropped the last run's places
  static inline engine::PerRun<std::string> s_currentItemCategory;  // the row of the item that was opened last

  static const EpisodeMeta* FindEpisode(const std::string& episode);  // none when there is no such episode
  static const std::vector<std::string>& GetAllEpisodes() { return *allEpisodes; }
  static bool IsEpisodeBuiltIn(const std::string& episode);
  static bool IsNewestEpisode(const std::string& episode) { return episode == *s_newestEpisode; }

  static void LoadEpisodeDataBase(const engine::Json& database);
  static void UpdateGamesData(const engine::Json& gamesCategories);
  static void UpdateContentData(const engine::Json& contentData);

  void Fields(engine::FieldList& f) override;
  void OnStart() override;

 private:
  std::string _episodeDatabase = "catalogue/episodes.json", _videosCategoriesData = "catalogue/videos.json",
              _gamesCategoriesData = "catalogue/games.json", _storiesCategoriesData = "catalogue/stories.json",
              _contentData = "catalogue/content.json", _availableLocalizations = "settings/available-localizations";
};

}  // namespace catalogue
