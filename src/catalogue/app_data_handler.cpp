/*
 * Turns the catalogue's JSON files into static lists that the rest of the app searches. OnStart
 * drives it: it loads the offered languages, passes each parsed file to a reader and fires
 * OnCatalogueRead at the end. The episode file feeds three lists at once, one of them the list of
 * all games, which is gathered from the stories and not from the games page. A reader replaces
 * what its list held before, so reading again does not pile up rows.
 */
#include "catalogue/app_data_handler.h"

#include <algorithm>

#include "catalogue/episode_utils.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "engine/machine/content.h"
#include "localization/localization_data.h"

namespace catalogue {

using namespace engine;

static const Registered<AppDataHandler> kAppDataHandler("catalogue/AppDataHandler");

namespace {

std::vector<std::string> Names(const Json& list) {
  std::vector<std::string> names;
  for (const Json& name : list.Items()) names.push_back(name.Text());
  return names;
}

GameData ReadGame(const Json& game) {
  return {game["episode"].Text(), static_cast<int>(game["gameIndex"].Whole()), game.TextOr("category", "")};
}

std::vector<EpisodesCategory> ReadEpisodesCategories(const Json& data) {
  std::vector<EpisodesCategory> rows;
  for (const Json& row : data["categories"].Items())
    rows.push_back({row["key"].Text(), row.TextOr("name", ""), Names(row["episodes"])});
  return rows;
}

}  // namespace

void AppDataHandler::Fields(FieldList& f) {
  f("_episodeDatabase", _episodeDatabase)("_videosCategoriesData", _videosCategoriesData);
  f("_gamesCategoriesData", _gamesCategoriesData)("_storiesCategoriesData", _storiesCategoriesData);
  f("_contentData", _contentData)("_availableLocalizations", _availableLocalizations);
}

// The event must stay last: its listeners may count on every list above being filled.
void AppDataHandler::OnStart() {
  *Instance = this;
  localization::LocalizationData::UpdateAvailableLocalizations(
      *LoadData<localization::AvailableLocalizations>(_availableLocalizations));
  LoadEpisodeDataBase(ReadContentAsJson(_episodeDatabase));
  *VideosData::CategoriesData = ReadEpisodesCategories(ReadContentAsJson(_videosCategoriesData));
  UpdateGamesData(ReadContentAsJson(_gamesCategoriesData));
  StoriesData::ManageOldFormatEpisodeProgress();
  *StoriesData::CategoriesData = ReadEpisodesCategories(ReadContentAsJson(_storiesCategoriesData));
  UpdateContentData(ReadContentAsJson(_contentData));
  (*OnCatalogueRead)();
}

// The three lists are cleared together because one pass over the episodes fills them all.
void AppDataHandler::LoadEpisodeDataBase(const Json& database) {
  EpisodeDatabase->clear();
  allEpisodes->clear();
  GamesData::AllGames->clear();
  for (const auto& [name, meta] : database["episodeMeta"].Members()) {
    const EpisodeMeta episode{name, static_cast<int>(meta["releaseNumber"].Whole()), Names(meta["videosList"]),
                              Names(meta["storyList"])};
    // An episode without films is left out of allEpisodes but still enters EpisodeDatabase, so
    // FindEpisode finds it.
    if (!episode.videosList.empty()) allEpisodes->push_back(name);
    // The search minds capitals: "Game3" adds game 3, while "game-video-1" is passed over. A
    // header with "Game" further in would get through here and make the index reader throw.
    for (const std::string& header : episode.storyList)
      if (header.find("Game") != std::string::npos)
        GamesData::AllGames->push_back({name, GamesData::GetGameIndexFromSceneHeader(header)});
    EpisodeDatabase->push_back(episode);
  }
}

void AppDataHandler::UpdateGamesData(const Json& gamesCategories) {
  std::vector<GamesCategory> rows;
  for (const Json& row : gamesCategories["categories"].Items()) {
    // The row goes in with no games and is then filled in place through back().
    rows.push_back({row["key"].Text(), row.TextOr("name", ""), {}});
    for (const Json& game : row["games"].Items()) rows.back().games.push_back(ReadGame(game));
  }
  *GamesData::CategoriesData = std::move(rows);
}

void AppDataHandler::UpdateContentData(const Json& contentData) {
  *s_newestEpisode = contentData["newestEpisode"].Text();
  *BuiltInEpisodes = Names(contentData["builtInEpisodes"]);
  GamesData::BuiltInGames->clear();
  for (const Json& json : contentData["builtInGames"].Items()) {
    const GameData game = ReadGame(json);
    // Only the key is kept, such as "ants_game_2", in the form that GamesData::IsBuiltIn looks
    // for.
    GamesData::BuiltInGames->push_back(GamesData::GetItemKey(game.episode, game.gameIndex));
  }
}

// The pointer leads into EpisodeDatabase itself, so it is void once LoadEpisodeDataBase runs
// again.
const EpisodeMeta* AppDataHandler::FindEpisode(const std::string& episode) {
  const auto found = std::ranges::find(*EpisodeDatabase, episode, &EpisodeMeta::episodeName);
  return found == EpisodeDatabase->end() ? nullptr : &*found;
}

bool AppDataHandler::IsEpisodeBuiltIn(const std::string& episode) {
  return std::ranges::find(*BuiltInEpisodes, episode) != BuiltInEpisodes->end();
}

}  // namespace catalogue
