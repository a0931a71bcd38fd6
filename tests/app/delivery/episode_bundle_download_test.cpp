#include "catalogue/episode_utils.h"
#include "content_server.h"
#include "delivery/episode_bundle_download_service.h"
#include "localization/localization_helper.h"

using namespace engine;
using namespace delivery;
using catalogue::ItemType;
using Names = std::vector<std::string>;
using Mode = ContentServer::Mode;

namespace {

class EpisodeBundleDownload : public DeliveryTest {
 protected:
  Ref<EpisodeBundleDownloadService> service;
  std::vector<float> progress;
  int finished = 0, failed = 0, refreshed = 0;

  EpisodeBundleDownload() {
    ReplaceFile(folder / "content/server.json", R"({"UrlFromS3": ")" + server.url + "\"}");
    ReplaceFile(folder / "content/scenes/downloads.json",
                R"({"objects": [{"name": "d", "delivery/EpisodeBundleDownloadService": {"_settings": "server"}}]})");
    world->LoadScene("downloads", true);
    Step();
    service = *EpisodeBundleDownloadService::Instance;
    EpisodeBundleDownloadService::OnTilesOutdated->Add([this] { ++refreshed; });
    Step();
  }
  void LoadGame(const std::string& episode, int game) {
    service->LoadGamePack(episode, game, [this](float part) { progress.push_back(part); }, [this] { ++finished; },
                          [this] { ++failed; });
  }
  void LoadStory() {
    service->LoadStoryPack("ants", {}, [this] { ++finished; }, [this] { ++failed; });
  }
  bool IsLoaded(const std::string& name) { return service->GetLoadedBundle(name) != nullptr; }
  bool HasFile(const std::string& path) { return std::filesystem::exists(folder / "data/" + path); }
};

TEST_F(EpisodeBundleDownload, AGameIsFetchedOnceAndThenOpenedFromTheDevice) {
  preferences::SetText("app-language-code", "de");
  LoadGame("ants", 2);
  EXPECT_EQ(EpisodeBundleDownloadService::ActivePackKey(), "ants_game_2");
  LoadGame("ants", 2);  // ignored: it is on its way
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(progress, (std::vector<float>{0.5f, 1}));
  EXPECT_EQ(server.Asked(), (Names{"ants_2.scene", "ants_game2_german.audio"}));
  EXPECT_TRUE(HasContent("episodes/ants/game2/scene.json"));
  EXPECT_FALSE(HasContent("episodes/ants/game2/voices/hello.ogg")) << "lines are looked up by name, not in place";
  EXPECT_TRUE(IsLoaded("ants_game2_german.audio"));
  Wait(2);

  LoadGame("bees", 1);
  WaitUntil([&] { return finished == 2; });
  EXPECT_FALSE(HasContent("episodes/ants/game2/scene.json")) << "unloaded";
  Wait(2);
  server.Asked();
  Device().network = Network::None;
  const double before = world->Time();
  LoadGame("ants", 2);
  WaitUntil([&] { return finished == 3; });
  EXPECT_GE(world->Time() - before, 1) << "a pause between two bundles";
  EXPECT_TRUE(HasContent("episodes/ants/game2/scene.json"));
  EXPECT_EQ(server.Asked(), Names());
}

TEST_F(EpisodeBundleDownload, OfAStoryOnlyTheFilmsAreOpened) {
  LoadStory();
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(server.Asked(), (Names{"ants_1_720p.video", "ants_1.scene", "game-ants_2_720p.video", "ants_2.scene"}));
  EXPECT_TRUE(IsLoaded("ants_1_720p.video") && IsLoaded("game-ants_2_720p.video"));
  EXPECT_FALSE(IsLoaded("ants_1.scene") || IsLoaded("ants_2.scene"));
  EXPECT_TRUE(catalogue::EpisodeUtils::IsAllStoryBundlesDownloaded("ants"));

  Go("StoryPlayer");
  LoadGame("ants", 1);
  WaitUntil([&] { return finished == 2; });
  EXPECT_TRUE(IsLoaded("ants_1.scene"));
  EXPECT_EQ(server.Asked(), Names());
}

TEST_F(EpisodeBundleDownload, TheLatestWishIsNextAndTheOthersAreStored) {
  server.mode = Mode::Stalls;
  LoadStory();
  WaitUntil([&] { return !server.Asked().empty(); });
  LoadGame("bees", 1);
  server.mode = Mode::Works;
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(server.Asked(), Names{"bees_1.scene"});
  EXPECT_TRUE(IsLoaded("bees_1.scene"));

  service->DisableSceneLaunch();
  WaitUntil([&] { return finished == 2; });
  EXPECT_FALSE(IsLoaded("ants_1_720p.video"));
  EXPECT_TRUE(HasFile("ants_1_720p.video"));
  EXPECT_EQ(EpisodeBundleDownloadService::ActivePackKey(), "");
}

TEST_F(EpisodeBundleDownload, AFailureIsToldToWhomItConcernsAndLeavesNothingBehind) {
  const std::string evil = ZipOf({{"templates/Popup.json", "{}"}});
  struct Case {
    const char* what;
    std::function<void()> happens;
    const char* alert;  // its message
    int errorLines;
  };
  const std::string failedText = "something-went-wrong-text", offlineText = "no-internet-message-text",
                    roomText = "insufficient-storage-message-text";
  const Case cases[] = {
      {"refused", [&] { server.mode = Mode::Refuses; }, failedText.c_str(), 0},
      {"broken off", [&] { server.mode = Mode::Drops; }, offlineText.c_str(), 0},
      {"offline", [] { Device().network = Network::None; }, offlineText.c_str(), 0},
      {"no room", [] { Device().freeStorageMegabytes = 99; }, roomText.c_str(), 0},
      {"a web page", [&] { server.Put("ants/ants_1.scene", "<html>Please log in</html>"); }, failedText.c_str(), 1},
      {"files of the app", [&] { server.Put("ants/ants_1.scene", evil); }, failedText.c_str(), 1},
  };
  for (const bool inMenu : {true, false})
    for (const Case& one : cases) {
      SCOPED_TRACE(std::string(one.what) + (inMenu ? " in the menu" : " in a game"));
      Go(inMenu ? "MainMenu" : "Game9");
      server.mode = Mode::Works;
      Device().network = Network::Local;
      Device().freeStorageMegabytes = 100;
      one.happens();
      failed = 0;
      LoadGame("ants", 1);
      if (inMenu) {
        WaitUntil([] { return ShownAlert() != nullptr; });
        EXPECT_EQ(ShownAlert()->message, localization::LocalizationHelper::GetTranslationFromTerm(one.alert));
        AnswerAlert(ShownAlert()->negative.empty() ? AlertAnswer::Positive : AlertAnswer::Negative);
      }
      WaitUntil([&] { return failed == 1; });
      EXPECT_EQ(ShownAlert(), nullptr);
      EXPECT_EQ(errors.size(), static_cast<std::size_t>(one.errorLines));
      errors.clear();
      service->AbortAllDownloadsAndUnloadExceptLoadedActiveAsync();
      EXPECT_FALSE(catalogue::EpisodeUtils::IsGameBundleCached("ants", 1));
    }
  EXPECT_EQ(finished, 0);
  EXPECT_EQ(refreshed, 12);
}

TEST_F(EpisodeBundleDownload, GoesOnAfterARetry) {
  Device().network = Network::None;
  LoadGame("ants", 1);
  WaitUntil([] { return ShownAlert() != nullptr; });
  LoadGame("bees", 1);  // must not start a second round beside the one that waits
  Wait(5);
  EXPECT_EQ(server.Asked(), Names());
  Device().network = Network::Local;
  AnswerAlert(AlertAnswer::Positive);
  WaitUntil([&] { return finished == 2; });
  EXPECT_EQ(server.Asked(), (Names{"ants_1.scene", "bees_1.scene"}));
  EXPECT_EQ(failed, 0);
}

TEST_F(EpisodeBundleDownload, RestsWhileTheAppIsInTheBackground) {
  for (const char* scene : {"MainMenu", "Game9"}) {
    Go(scene);
    finished = 0;
    server.mode = Mode::Stalls;
    LoadGame(scene[0] == 'M' ? "ants" : "bees", 1);
    WaitUntil([&] { return !server.Asked().empty(); });
    world->TellPause(true);
    Wait(3);
    EXPECT_EQ(server.Asked(), Names());
    server.mode = Mode::Works;  // only now: the rest would still have come
    Device().network = Network::None;
    world->TellPause(false);
    WaitUntil([] { return ShownAlert() != nullptr; });
    Device().network = Network::Local;
    AnswerAlert(AlertAnswer::Positive);
    WaitUntil([&] { return finished == 1; });
    EXPECT_EQ(server.Asked().size(), 1u);
    EXPECT_EQ(failed, 0);
    Wait(2);
  }
}

TEST_F(EpisodeBundleDownload, DeletingAnEpisodeStopsItsDownload) {
  LoadGame("ants", 1);
  WaitUntil([&] { return finished == 1; });
  Wait(2);
  server.Asked();
  server.mode = Mode::Stalls;
  LoadStory();
  WaitUntil([&] { return !server.Asked().empty(); });
  service->DeleteEpisodeBundles("ants");
  EXPECT_EQ(refreshed, 1);
  Wait(3);
  server.mode = Mode::Works;
  EXPECT_FALSE(catalogue::EpisodeUtils::IsAnyBundleOfEpisodeDownloaded("ants"));
  EXPECT_EQ(server.Asked(), Names());
  LoadGame("ants", 1);  // and nothing stands in the way of a new one
  WaitUntil([&] { return finished == 2; });
  EXPECT_EQ(failed, 0);
}

TEST_F(EpisodeBundleDownload, APackOutlivesWhoAskedForIt) {
  struct Tile : Component {
    void Ask() { (*EpisodeBundleDownloadService::Instance)->LoadGamePack("ants", 1, {}, [] { FAIL(); }, [] { FAIL(); }); }
  };
  for (const Mode mode : {Mode::Refuses, Mode::Works}) {
    server.mode = Mode::Stalls;
    Go("Game9");
    Tile& tile = MakeObject("tile").Add<Tile>();
    Running asking(tile);
    tile.Ask();
    Go("Game9");
    server.mode = mode;
    WaitUntil([&] { return !service->GetLoadingPack(ItemType::Game, "ants", 1); });
  }
  EXPECT_TRUE(catalogue::EpisodeUtils::IsGameBundleCached("ants", 1));
}

}  // namespace
