/*
 * Drives the download service with whole packs against a local content server and a simulated
 * device, and checks the callbacks, the names the server was asked for, the open bundles and the
 * stored files. A test sets the server's mode or the device's network, asks for a game or a story,
 * and waits until a shared counter moves. Each look at the server's record empties it, so a bare
 * call to Asked() drops what came before. The counters run on through a test unless it sets them
 * back. A few tests go below the service, to a single download or the bare queue.
 */
#include "catalogue/episode_utils.h"
#include "content_server.h"
#include "delivery/download_manager.h"
#include "delivery/episode_bundle_delete_service.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/animator.h"
#include "localization/localization_helper.h"

using namespace engine;
using namespace delivery;
using namespace delivery::DownloadManager;
using catalogue::ItemType;
using Names = std::vector<std::string>;
using Mode = ContentServer::Mode;

namespace {

class EpisodeBundleDownload : public DeliveryTest {
 protected:
  Ref<EpisodeBundleDownloadService> service;
  std::vector<float> progress;
  // Shared by games and stories alike: a test that has asked for several packs waits for the sum,
  // not for one of them.
  int finished = 0, failed = 0, refreshed = 0;

  // The files come first, because the scene names its settings and those hold the address of the
  // local server. The service is picked up after a step, once the scene's component has come to
  // life.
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
    service->LoadGamePack(
        episode, game, [this](float part) { progress.push_back(part); }, [this] { ++finished; }, [this] { ++failed; });
  }
  using Failure = std::shared_ptr<std::optional<ErrorType>>;
  // A coroutine copies its parameters into its frame, so they are taken by value: references could
  // dangle once the caller goes on. The failure is shared, so that the caller can look at it while
  // the download runs.
  static Task<> Fetch(std::string name, std::string url, std::shared_ptr<ZelkCDNSettings> settings, Failure failure) {
    const Arrival arrival = co_await DownloadBundleAsync({.name = name, .url = url, .file = DataPath(name)}, settings);
    *failure = arrival.failure;
  }
  void LoadStory() {
    service->LoadStoryPack("ants", {}, [this] { ++finished; }, [this] { ++failed; });
  }
  // Open and stored are two things: a story's scene bundles lie on the device without being open,
  // so tests ask about files separately.
  bool IsLoaded(const std::string& name) { return service->GetLoadedBundle(name) != nullptr; }
  bool HasFile(const std::string& path) { return std::filesystem::exists(folder / "data/" + path); }
};

TEST_F(EpisodeBundleDownload, AGameIsFetchedOnceAndThenOpenedFromTheDevice) {
  // German adds a bundle of voices to the scene, so the pack has two bundles and the progress goes
  // 1/2, 2/2.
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
  // Takes the bees off the record. With the network gone as well, the third finish can only come
  // from what lies on the device.
  server.Asked();
  Device().network = Network::None;
  const double before = world->Time();
  LoadGame("ants", 2);
  service->LoadGamePack("ants", 2, {}, {}, {});  // a child taps on: what is opening goes on
  WaitUntil([&] { return finished == 3; });
  EXPECT_GE(world->Time() - before, 1) << "a pause between two bundles";
  EXPECT_TRUE(HasContent("episodes/ants/game2/scene.json"));
  EXPECT_EQ(server.Asked(), Names());
}

TEST_F(EpisodeBundleDownload, OfAStoryOnlyTheFilmsAreOpened) {
  server.mode = Mode::Stalls;
  LoadStory();
  // The .part ending shows that the film is on its way but not whole, so the cache is cleared in
  // the middle of the download.
  WaitUntil([&] { return HasFile("ants_1_720p.video.begun.part"); });
  EpisodeBundleDeleteService::ClearEpisodeVideoBundleCache("ants", "video-part-1",
                                                           "_720p");  // a late list of checksums
  server.mode = Mode::Works;
  WaitUntil([&] { return finished == 1; });
  // The first film is asked for once: neither the stall nor the cleared cache starts it over. Each
  // part's film comes before its scene.
  EXPECT_EQ(server.Asked(), (Names{"ants_1_720p.video", "ants_1.scene", "game-ants_2_720p.video", "ants_2.scene"}));
  EXPECT_TRUE(IsLoaded("ants_1_720p.video") && IsLoaded("game-ants_2_720p.video"));
  EXPECT_FALSE(IsLoaded("ants_1.scene") || IsLoaded("ants_2.scene"));
  EXPECT_TRUE(catalogue::EpisodeUtils::IsAllStoryBundlesDownloaded("ants"));

  Go("StoryPlayer");
  // The story has stored ants_1.scene without opening it. The game now opens it, and the server is
  // not asked.
  LoadGame("ants", 1);
  WaitUntil([&] { return finished == 2; });
  EXPECT_TRUE(IsLoaded("ants_1.scene"));
  EXPECT_EQ(server.Asked(), Names());
}

TEST_F(EpisodeBundleDownload, TheLatestWishIsNextAndTheOthersAreStored) {
  server.mode = Mode::Stalls;
  LoadStory();
  // This look takes the first film's name off the record, so the list below holds only what was
  // asked for afterwards.
  WaitUntil([&] { return !server.Asked().empty(); });
  LoadGame("bees", 1);
  server.mode = Mode::Works;
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(server.Asked(), Names{"bees_1.scene"});
  EXPECT_TRUE(IsLoaded("bees_1.scene"));

  // The rest of the story is still fetched but no longer opened: the film ends up as a mere file,
  // and no pack counts as the active one.
  service->DisableSceneLaunch();
  WaitUntil([&] { return finished == 2; });
  EXPECT_FALSE(IsLoaded("ants_1_720p.video"));
  EXPECT_TRUE(HasFile("ants_1_720p.video"));
  EXPECT_EQ(EpisodeBundleDownloadService::ActivePackKey(), "");
}

TEST_F(EpisodeBundleDownload, AFailureIsToldToWhomItConcernsAndLeavesNothingBehind) {
  // A readable bundle whose path lies outside the episodes; it has to be turned down just like a
  // broken one.
  const std::string evil = ZipOf({{"templates/Popup.json", "{}"}});
  struct Case {
    const char* what;
    std::function<void()> happens;
    const char* alert;  // its message
    // How many errors are logged: one where an answer came but was no usable bundle, none where
    // server, network or storage stood in the way.
    int errorLines;
  };
  // The cases keep only pointers into these strings, so the strings have to live as long as the
  // table.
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
  // Each case runs twice, since a failure shows an alert only in the menu; in a game just the
  // callback tells of it.
  for (const bool inMenu : {true, false})
    for (const Case& one : cases) {
      SCOPED_TRACE(std::string(one.what) + (inMenu ? " in the menu" : " in a game"));
      Go(inMenu ? "MainMenu" : "Game9");
      // Everything is put in order before the case makes its trouble, or the trouble would be
      // undone again. For the storage, 100 megabytes are enough and 99 are not. Bundles put on the
      // server stay there, but in the second round the first four cases fail whatever it holds.
      server.mode = Mode::Works;
      Device().network = Network::Local;
      Device().freeStorageMegabytes = 100;
      one.happens();
      failed = 0;
      LoadGame("ants", 1);
      if (inMenu) {
        WaitUntil([] { return ShownAlert() != nullptr; });
        EXPECT_EQ(ShownAlert()->message, localization::LocalizationHelper::GetTranslationFromTerm(one.alert));
        // An alert without a negative text can only be confirmed. Where there is one, the negative
        // answer declines another try, and the failure reaches the callback.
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
  // Two rounds of six cases, with one refresh of the tiles for each.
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
  // One answer carries both packs on: first the ants, which waited behind the alert, then the
  // bees, asked for in the meantime.
  WaitUntil([&] { return finished == 2; });
  EXPECT_EQ(server.Asked(), (Names{"ants_1.scene", "bees_1.scene"}));
  EXPECT_EQ(failed, 0);
}

TEST_F(EpisodeBundleDownload, RestsWhileTheAppIsInTheBackground) {
  server.mode = Mode::Stalls;
  LoadGame("ants", 1);
  WaitUntil([&] { return !server.Asked().empty(); });
  world->TellPause(true);
  Wait(3);
  // The look before the pause has emptied the record, so a name here would be a request made in
  // the background.
  EXPECT_EQ(server.Asked(), Names());
  server.mode = Mode::Works;  // only now: the rest would still have come
  // Without a network the return has to end in an alert, which shows that the pack was kept and
  // taken up again.
  Device().network = Network::None;
  world->TellPause(false);
  WaitUntil([] { return ShownAlert() != nullptr; });
  Device().network = Network::Local;
  AnswerAlert(AlertAnswer::Positive);
  WaitUntil([&] { return finished == 1; });
  EXPECT_LE(server.Asked().size(), 1u) << "not at all when the rest has still come, on a busy machine";
  EXPECT_EQ(failed, 0);
}

TEST_F(EpisodeBundleDownload, InTheBackgroundOnlyWhatSomebodyWaitsForIsKept) {
  preferences::SetText("app-language-code", "de");
  Go("Game9");
  server.mode = Mode::Stalls;
  LoadGame("ants", 1);
  WaitUntil([&] { return !server.Asked().empty(); });
  world->TellPause(true);
  // One request, two failures: in German the pack has a scene and voices, and the callback runs
  // for both. Nothing is waited for, so they have to be told by the time the pause call returns.
  EXPECT_EQ(failed, 2) << "its voices as well";
  server.mode = Mode::Works;
  Device().network = Network::None;
  world->TellPause(false);
  Wait(3);
  EXPECT_EQ(ShownAlert(), nullptr);
  Device().network = Network::Local;
  LoadGame("ants", 1);  // and its card offers it again
  WaitUntil([&] { return finished == 1; });
}

TEST_F(EpisodeBundleDownload, WhatWaitsBehindTheBundleThatSomebodyWaitsForIsKept) {
  // Two moments for the pause: while the story's scene is being fetched and the bees wait behind
  // it, or while the bees are being fetched and the rest of the story waits behind them.
  for (const std::string comes : {"ants_1.scene", "bees_1.scene"}) {  // when the app is paused
    SCOPED_TRACE(comes);
    LoadStory();
    WaitUntil([&] { return HasFile("ants_1_720p.video"); });
    server.mode = Mode::Stalls;
    server.Asked();
    // Each look empties the record, so this ends only when the name turns up alone; that is why
    // the film's name is dropped beforehand.
    const auto wait = [&] { WaitUntil([&] { return server.Asked() == Names{comes}; }); };
    if (comes == "ants_1.scene") wait();
    Go("StoryPlayer");
    // In the second round this comes before the story has gone on to its scene, so the bees are
    // next.
    LoadGame("bees", 1);
    if (comes == "bees_1.scene") wait();
    world->TellPause(true);
    server.mode = Mode::Works;
    world->TellPause(false);
    WaitUntil([&] { return finished == 2; });
    EXPECT_EQ(failed, 0) << "or the game would be given up with the story";
    finished = 0;
    // Both episodes have to go, or the second round would find its bundles on the device and wait
    // in vain for a request.
    for (const char* episode : {"ants", "bees"}) service->DeleteEpisodeBundles(episode);
    Go("MainMenu");
  }
}

TEST_F(EpisodeBundleDownload, WhatHadComeWholeBeforeAPauseIsNotFetchedAgain) {
  LoadGame("bees", 1);
  // Without the .part ending the pack has come whole but is not yet in its place. From the pause
  // on the server refuses everything, so finishing shows that nothing had to be fetched again.
  WaitUntil([&] { return HasFile("episodes/bees_1-scene/0.pack.begun"); });
  world->TellPause(true);
  server.mode = Mode::Refuses;
  world->TellPause(false);
  WaitUntil([&] { return finished == 1; });
}

TEST_F(EpisodeBundleDownload, DeletingAnEpisodeStopsItsDownload) {
  LoadGame("ants", 1);
  WaitUntil([&] { return finished == 1; });
  Wait(2);
  server.Asked();
  server.mode = Mode::Stalls;
  LoadStory();
  WaitUntil([&] { return !server.Asked().empty(); });
  // Has to do two things at once: stop the stalled film and remove the game that was already open,
  // so that no bundle of the episode is left.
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
  // Both callbacks fail the test. Changing the scene takes the tile away while its pack is still
  // loading, so neither outcome may reach it, though the pack itself goes on to its end.
  struct Tile : Component {
    void Ask() {
      (*EpisodeBundleDownloadService::Instance)->LoadGamePack("ants", 1, {}, [] { FAIL(); }, [] { FAIL(); });
    }
  };
  // The refused round comes first: it leaves nothing on the device, so the second has something to
  // fetch, and the check after the loop finds what that one stored.
  for (const Mode mode : {Mode::Refuses, Mode::Works}) {
    server.mode = Mode::Stalls;
    Go("Game9");
    Tile& tile = MakeObject("tile").Add<Tile>();
    Running asking(tile);
    tile.Ask();
    Go("Game9");
    server.mode = mode;
    // With no callback to wait for, the test watches until the pack no longer counts as loading.
    WaitUntil([&] { return !service->GetLoadingPack({ItemType::Game, "ants", 1}); });
  }
  EXPECT_TRUE(catalogue::EpisodeUtils::IsGameBundleCached("ants", 1));
}

// A story in a hotel's network: whatever answers, what lies on the device stays as it is.
TEST_F(EpisodeBundleDownload, ABadAnswerCostsNothingThatIsThere) {
  const std::string good = ZipOf({{"episodes/ants/game1/scene.json", std::string(5000, ' ')}});
  // The last three carry a sound bundle, so their failure has to come from the server's mode or
  // the storage. The first four are delivered but are no usable bundle; 70,000 blanks in front
  // spoil even a good one.
  const std::pair<const char*, std::string> answers[] = {{"a login page", "<html>Please log in</html>"},
                                                         {"nothing", ""},
                                                         {"cut off", good.substr(0, good.size() / 2)},
                                                         {"too much in front", std::string(70000, ' ') + good},
                                                         {"refused", good},
                                                         {"broken off", good},
                                                         {"no room", good}};
  for (const char* name : {"ants_1_720p.video", "episodes/ants_1-scene/0.pack"})
    for (const auto& [what, answer] : answers) {
      SCOPED_TRACE(std::string(name) + ", " + what);
      server.Put("film", answer);
      server.mode = what == std::string("refused")      ? Mode::Refuses
                    : what == std::string("broken off") ? Mode::Drops
                                                        : Mode::Works;
      Device().freeStorageMegabytes = what == std::string("no room") ? 99 : 1000;
      WriteData(name, "what the family has");
      auto settings = std::make_shared<ZelkCDNSettings>();
      // Made anew for each answer: a failure left over from the round before would end the wait at
      // once.
      const auto failure = std::make_shared<std::optional<ErrorType>>();
      Detached([&] { return Fetch(name, server.url + "app.test/android/7/film", settings, failure); });
      WaitUntil([&] { return failure->has_value(); });
      EXPECT_EQ(*failure, what == std::string("no room")      ? ErrorType::InsufficientStorage
                          : what == std::string("broken off") ? ErrorType::NoInternet
                                                              : ErrorType::DownloadFailed);
      EXPECT_EQ(ReadData(name), "what the family has");
      DropBegun(DataPath(name));
      // With the begun files dropped, a stray one would show in the count. The first letter tells
      // the names apart: 'a' is the film in the data folder itself, where two entries are
      // expected, 'e' the pack, alone in its folder.
      EXPECT_EQ(ListData(std::filesystem::path(name).parent_path().string()).size(), name[0] == 'a' ? 2u : 1u);
    }
  errors.clear();  // each one that is no bundle is told
}

TEST_F(EpisodeBundleDownload, WhatIsThereIsNotFetchedAgainUnlessItIsDamaged) {
  preferences::SetText("app-language-code", "de");
  LoadGame("ants", 1);
  WaitUntil([&] { return finished == 1; });
  Wait(2);
  server.Asked();
  // Two ways to lose a bundle: the scene's pack is there but unreadable, the voices are missing.
  // Both have to lead to a new fetch, not to a failure.
  WriteData("episodes/ants_1-scene/0.pack", "damaged");
  DeleteData("episodes/ants_game1_german-audio");
  LoadGame("ants", 1);
  WaitUntil([&] { return finished == 2; });
  EXPECT_EQ(server.Asked(), (Names{"ants_1.scene", "ants_game1_german.audio"}));
  Wait(2);
  LoadStory();  // with one game on the device
  WaitUntil([&] { return finished == 3; });
  EXPECT_EQ(server.Asked().front(), "ants_1_720p.video");
  Wait(2);
  DeleteData("ants_1_720p.video");
  LoadStory();
  WaitUntil([&] { return finished == 4; });
  EXPECT_EQ(server.Asked(), Names{"ants_1_720p.video"});
  errors.clear();  // the damaged one
}

TEST_F(EpisodeBundleDownload, ASuccessorBringsItsOwnData) {
  // The bundle keeps its name and only its data changes, so the second round reads "new" only if
  // nothing loaded from the first is still in use.
  for (const std::string url : {"old", "new"}) {
    server.Put("ants/ants_1.scene", ZipOf({{"episodes/ants/game1/scene.json", R"({"objects": []})"},
                                           {"episodes/ants/game1/data.json", R"({"UrlFromS3": ")" + url + "\"}"}}));
    finished = 0;
    LoadGame("ants", 1);
    WaitUntil([&] { return finished == 1; });
    EXPECT_EQ(LoadData<ZelkCDNSettings>("episodes/ants/game1/data")->UrlFromS3, url);
    service->DeleteEpisodeBundles("ants");
  }
}

TEST_F(EpisodeBundleDownload, AStoryAndItsGamesShareWhatTheyFetch) {
  for (const int game : {1, 2}) WriteData("episodes/ants_" + std::to_string(game) + "-scene/0.pack", "damaged");
  // A sound film, which the story has no reason to fetch. That leaves the first film and the two
  // damaged scenes to be asked for.
  WriteData("game-ants_2_720p.video", ZipOf({{"film", "2"}}));
  LoadStory();
  WaitUntil([&] { return HasFile("ants_1_720p.video"); });
  server.mode = Mode::Stalls;
  server.Asked();
  WaitUntil([&] { return HasFile("episodes/ants_1-scene/0.pack.begun.part"); });
  LoadGame("ants", 1);                            // while the story fetches it
  // Story and game each log the damaged pack, which makes two errors here and four after the
  // second game. Waiting for them makes sure that both want the bundle before the server hands it
  // out.
  WaitUntil([&] { return errors.size() == 2; });  // both have found the damaged one
  server.mode = Mode::Works;
  WaitUntil([&] { return finished == 1; });
  server.mode = Mode::Stalls;
  LoadGame("ants", 2);
  WaitUntil([&] { return errors.size() == 4; });  // the story wants it, too
  server.mode = Mode::Works;
  // Two games and the story make three, though each scene was asked for just once.
  WaitUntil([&] { return finished == 3; });
  EXPECT_EQ(server.Asked(), (Names{"ants_1.scene", "ants_2.scene"}));
  EXPECT_EQ(failed, 0);
  errors.clear();  // the damaged ones
}

TEST_F(EpisodeBundleDownload, WhatOthersHaveBroughtOpensOnceThoughItsOwnPackStillWaits) {
  server.mode = Mode::Stalls;
  LoadGame("bees", 1);
  LoadGame("ants", 2);
  // Puts the bundle on the device while the ants' own pack still waits behind the stalled bees, so
  // the next call can open it without the server.
  WriteData("episodes/ants_2-scene/0.pack", ZipOf({{"episodes/ants/game2/scene.json", R"({"objects": []})"}}));
  LoadGame("ants", 2);  // a story goes on with it
  WaitUntil([&] { return finished == 1; });
  server.mode = Mode::Works;
  // Once the queue is idle, the waiting ants pack has had its turn too; a second report from it
  // would make three.
  WaitUntil([&] { return !service->Object().Get<BundleDownloadService>()->IsQueueActive(); });
  EXPECT_EQ(finished, 2) << "the bees, and this one once";
}

// Spends a second of the world's time on each bundle and fetches nothing, so that only the order
// of the queue is at work.
Task<> TakeASecond(BundleRef, CancelToken run) { co_await Seconds(1, run); }

TEST_F(EpisodeBundleDownload, APackComesRightBehindTheBundleInProgress) {
  const auto pack = [](const Names& names) {
    std::vector<BundleRef> bundles;
    for (const std::string& name : names) bundles.push_back(std::make_shared<BundleData>(BundleData{.Name = name}));
    return bundles;
  };
  auto& queue = MakeObject("queue").Add<QueueManager>();
  queue.fetch = TakeASecond;
  queue.AddPackOfBundles(pack({"a1", "a2", "a3"}));
  queue.AddToQueue(pack({"alone"}).front());
  // Goes between a1, which is in progress, and a2, while the single bundle stays last: a1, b1, b2,
  // a2, a3, alone.
  queue.AddPackOfBundles(pack({"b1", "b2"}));
  EXPECT_TRUE(queue.IsBundleInQueue("a3"));
  Names fetched;
  // Slightly longer than a bundle takes, so each look falls into the time of the next one; over
  // six bundles the surplus adds up to only 0.06 seconds.
  for (; queue.IsQueueActive(); Wait(1.01)) fetched.push_back(queue.GetCurrentDownloadingBundle()->Name);
  EXPECT_EQ(fetched, (Names{"a1", "b1", "b2", "a2", "a3", "alone"}));
}

struct Rounds {
  int count = 0;
  void Fields(FieldList& f) { f("count", count); }
};
struct GameWithRounds : Component {
  std::shared_ptr<Rounds> rounds;
  void Fields(FieldList& f) override { f("rounds", rounds); }
};
// Makes the component known under the name by which the bundle's scene asks for it.
const Registered<GameWithRounds> kGameWithRounds("test/GameWithRounds");

// The app was updated, and the scene that the earlier version has fetched names a field that is gone.
TEST_F(EpisodeBundleDownload, AGameThatThisVersionCantReadIsFetchedAnew) {
  // Builds one game in two editions. The count becomes both the number of rounds and the length of
  // the wave, so "5" gives 5 rounds and a clip of 5 seconds; the second argument adds components
  // to the object.
  const auto game = [](const std::string& count, const std::string& more) {
    const std::string folder = "episodes/ants/game1/";
    return ZipOf(
        {{folder + "rounds.json", R"({"count": )" + count + "}"},
         {folder + "moves.json", R"({"wave": {"seconds": )" + count + "}}"},
         {folder + "scene.json", R"({"objects": [{"name": "game", "test/GameWithRounds": {"rounds": "./rounds"},
                      "Animator": {"animations": "./moves"})" +
                                     more + "}]}"}});
  };
  WriteData("episodes/ants_1-scene/0.pack", game("3", R"(, "Sprite": {"gone": 1})"));
  server.Put("ants/ants_1.scene", game("5", ""));
  // Offline at first, so that the new fetch fails: the old bundle has to stay until another has
  // arrived.
  Device().network = Network::None;
  LoadGame("ants", 1);
  WaitUntil([] { return ShownAlert() != nullptr; });
  EXPECT_TRUE(catalogue::EpisodeUtils::IsGameBundleCached("ants", 1)) << "or its story would not be there, either";
  Device().network = Network::Local;
  AnswerAlert(AlertAnswer::Positive);
  WaitUntil([&] { return finished == 1; });
  EXPECT_EQ(server.Asked(), Names{"ants_1.scene"});
  EXPECT_TRUE(IsLoaded("ants_1.scene"));
  const SceneObject& opened = Copy(*LoadAsset<Template>("episodes/ants/game1/scene"));
  // Rounds and clip are checked apart, since either would still give 3 if it came from the old
  // bundle.
  EXPECT_EQ(opened.Get<GameWithRounds>()->rounds->count, 5);
  EXPECT_EQ(opened.Get<Animator>()->ClipSeconds("wave"), 5);
}

}  // namespace
