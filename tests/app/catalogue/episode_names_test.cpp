/*
 * Tests how the catalogue names the bundles of an item, when it counts them as downloaded, and how
 * it remembers finished games and stories. The fixture's catalogue has "ants" with two films and
 * two games, and "bees" with one game. Downloads are imitated by writing files where the bundles
 * would lie, and progress lives in the preferences, so the steps within a test build on each
 * other.
 */
#include "app/delivery/content_server.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_audio_data.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "engine/machine/packs.h"

using namespace engine;
using namespace catalogue;
using Names = std::vector<std::string>;

namespace {

class EpisodeNames : public DeliveryTest {
 protected:
  // Films lie in the data folder under their own name, other bundles in the pack cache. The
  // content is no real bundle, because these tests depend only on the file being there.
  static void PutOnDevice(const std::string& bundle) {
    WriteData(bundle.ends_with(".video") ? DataPath(bundle) : PackCacheFile(bundle), "bytes");
  }
};

TEST_F(EpisodeNames, FilmsComeInTheResolutionOfTheScreen) {
  // The height decides, not the width: 800 x 1080 still gets 1080p and 1000 x 720 gets 720p, while
  // a height of 719 falls to 480p.
  for (const auto& [screen, name] :
       std::initializer_list<std::pair<Vec2, const char*>>{{{1920, 1080}, "ants_3_1080p.video"},
                                                           {{800, 1080}, "ants_3_1080p.video"},
                                                           {{1280, 720}, "ants_3_720p.video"},
                                                           {{1279, 719}, "ants_3_480p.video"},
                                                           {{1000, 720}, "ants_3_720p.video"}}) {
    // A new world starts a new run. Without it each case would keep the resolution that the first
    // one settled on.
    world.emplace();
    SetScreenSize(screen);
    EXPECT_EQ(EpisodeUtils::BundleOf("ants", "video-part-3").FileName(), name);
    SetScreenSize({100, 100});
    EXPECT_EQ(EpisodeUtils::BundleOf("ants", "video-part-3").FileName(), name) << "decided once in a run";
  }
}

TEST_F(EpisodeNames, AnItemConsistsOfItsFilmsGamesAndVoices) {
  const Names story = {"ants_1_720p.video", "ants_1.scene", "game-ants_2_720p.video", "ants_2.scene"};
  EXPECT_EQ(EpisodeUtils::GetBundleNameList({ItemType::Story, "ants"}), story);
  preferences::SetText("app-language-code", "de");
  EXPECT_EQ(EpisodeUtils::GetBundleNameList({ItemType::Game, "ants", 2}),
            (Names{"ants_2.scene", "ants_game2_german.audio"}));
  // German adds the voices of both games to the four bundles above: 4 + 2 = 6.
  EXPECT_EQ(EpisodeUtils::GetBundleNameList({ItemType::Story, "ants"}).size(), 6u);
  EXPECT_EQ(EpisodeUtils::GetBundleNameList({ItemType::Video, "ants"}),
            (Names{"ants_1_720p.video", "game-ants_2_720p.video"}));
}

TEST_F(EpisodeNames, AStoryIsThereWithAllItsParts) {
  preferences::SetText("app-language-code", "de");
  AppDataHandler::UpdateContentData(Json::Parse(
      R"({"newestEpisode": "", "builtInEpisodes": [], "builtInGames": [{"episode": "ants", "gameIndex": 2}]})"));
  EXPECT_FALSE(EpisodeUtils::IsAnyBundleOfEpisodeDownloaded("ants")) << "built-in voices are no download";
  PutOnDevice("game-ants_2_720p-video");  // in the cache instead of a file
  PutOnDevice("ants_1-scene");
  EXPECT_FALSE(EpisodeUtils::IsAllVideoDownloaded("ants"));
  PutOnDevice("ants_1_720p.video");
  EXPECT_TRUE(EpisodeUtils::IsAllVideoDownloaded("ants"));
  // Game 2 is built in with its voices, and both films and the scene of game 1 are there, so only
  // the voices of game 1 are missing.
  EXPECT_FALSE(EpisodeUtils::IsAllStoryBundlesDownloaded("ants"));
  PutOnDevice("ants_game1_german-audio");
  EXPECT_TRUE(EpisodeUtils::IsAllStoryBundlesDownloaded("ants"));
  EXPECT_TRUE(EpisodeUtils::IsAnyBundleOfEpisodeDownloaded("ants"));
}

TEST_F(EpisodeNames, WhatIsFinishedIsNewsOnce) {
  preferences::SetText("ants-Game1", "long ago");
  EXPECT_TRUE(GamesData::IsCompleted("ants", 1));
  // Asking for the game has used up the entry in the older form, yet the game still counts as
  // completed, as the next lines show.
  EXPECT_FALSE(preferences::Has("ants-Game1"));
  GamesData::SaveAsJustCompleted("ants", 1);
  EXPECT_FALSE(GamesData::IsJustCompleted("ants", 1)) << "it was completed before";
  GamesData::SaveAsJustCompleted("ants", 2);
  EXPECT_FALSE(GamesData::IsJustCompleted("ants", 1));
  EXPECT_TRUE(GamesData::IsJustCompleted("ants", 2));
  // The question itself uses up the news, so the same call gives true once and then false. Asking
  // about game 1 before did not use up the news of game 2.
  EXPECT_FALSE(GamesData::IsJustCompleted("ants", 2));
  EXPECT_EQ(GamesData::GetCompletedGamesCount(), 2);
}

TEST_F(EpisodeNames, OlderProgressIsTakenOverOnce) {
  preferences::SetInt("completed_episode_bees", 1);
  // A file cut off in the middle must not count as taken over, or the whole one written next would
  // be ignored.
  WriteData("gameProgress.json", "{\"ants\": {\"epi");
  StoriesData::ManageOldFormatEpisodeProgress();  // broken: a later start may find it whole
  WriteData("gameProgress.json", R"({"ants": {"episodeProgress": 1.0}, "bees": {"episodeProgress": 0.999}})");
  StoriesData::ManageOldFormatEpisodeProgress();
  EXPECT_TRUE(StoriesData::IsCompleted("ants") && !StoriesData::IsWatched("ants"));
  EXPECT_TRUE(!StoriesData::IsCompleted("bees") && StoriesData::IsWatched("bees"));
  // With the mark removed, a second takeover from the same file would set it again, so its absence
  // shows that none happened.
  preferences::Delete("ants-story-completed");
  StoriesData::ManageOldFormatEpisodeProgress();
  EXPECT_FALSE(StoriesData::IsCompleted("ants"));
}

}  // namespace
