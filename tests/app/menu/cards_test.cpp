// Cards of the menu: what they show, and what a finger on them starts, down to the game that opens.
#include "app/delivery/content_server.h"
#include "catalogue/game_scene_model.h"
#include "catalogue/games_data.h"
#include "catalogue/item_icon_loader.h"
#include "catalogue/videos_data.h"
#include "delivery/alert_manager.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/scene/scene_file.h"
#include "menu/menu_item.h"
#include "menu/players/story_page.h"
#include "menu/players/story_section.h"
#include "toolkit/scene/scene_transition.h"

using namespace engine;
using namespace catalogue;
using namespace menu;
using delivery::EpisodeBundleDownloadService;
using State = MenuItem::MenuItemState;

namespace {

// The parameters are values, so they live in the coroutine and outlast the caller's expression.
// take runs when the loading has ended, and gets an empty picture where it gave none.
Task<> TakeIcon(Task<PictureRef> loading, std::function<void(PictureRef)> take) { take(co_await loading); }

class CardsTest : public DeliveryTest {
 protected:
  // Builds a small app: the built content is linked in, while the server's address and the scene
  // of services are written for this test. The server then holds two games with empty scenes, and
  // the menu is opened last, since it loads those services.
  CardsTest() {
    for (const char* part : {"templates", "pictures", "figures", "catalogue", "things"})
      std::filesystem::create_directory_symlink(std::filesystem::absolute(std::string("build/content/") + part),
                                                folder / ("content/" + std::string(part)));
    ReplaceFile(folder / "content/server.json", R"({"UrlFromS3": ")" + server.url + "\"}");
    ReplaceFile(folder / "content/scenes/services.json", R"({"objects": [
      {"name": "events", "EventSystem": {}},
      {"name": "downloads", "delivery/EpisodeBundleDownloadService": {"_settings": "server"}},
      {"name": "icons", "catalogue/ItemIconLoader": {}},
      {"copy": "templates/LoadingScreen", "name": "loading"}]})");
    for (const int game : {1, 2})
      server.Put("ants/ants_" + std::to_string(game) + ".scene",
                 ZipOf({{"episodes/ants/game" + std::to_string(game) + "/scene.json", R"({"objects": []})"}}));
    world->draws = false;
    OpenMenu();
  }
  // Answering one alert may bring up the next, so this goes on until none is left for the
  // following test.
  ~CardsTest() override {
    while (ShownAlert()) AnswerAlert(AlertAnswer::Dismissed);
  }
  // Also used to come back from a game. The services are loaded only where they are not there yet,
  // beside the menu. The touch block is shared by all cards and may still be set after a game was
  // opened, so it is lifted here.
  void OpenMenu() {
    Go("MainMenu");
    if (!*EpisodeBundleDownloadService::Instance) world->LoadScene("services", true);
    Step();
    SceneObject& canvas = MakeObject("canvas");
    canvas.Add<Canvas>();
    canvas.Add<CanvasRaycaster>();
    *MenuItem::s_touchBlocked = false;
    if (!FindByName("events")) MakeObject("events").Add<EventSystem>();
    Step();
  }
  MenuItem& Card(int game, float x = 0, const std::string& category = "new") {
    SceneObject& object = Copy(*LoadAsset<Template>("templates/MenuItem"), FindByName("canvas"));
    object.Get<Rectangle>()->SetAnchoredPlace({x, 0});
    object.Get<MenuItem>()->Init(false, category, "ants", catalogue::ItemType::Game, game);
    Step();
    return *object.Get<MenuItem>();
  }
  static Vec2 Middle(const Component& component) { return component.Object().Get<Rectangle>()->ToScreen({}); }
  // The world steps between down and up, so that the card sees a press of its own before the
  // finger leaves.
  void Tap(const Component& component) {
    const int finger = Input::Now().PutDown(Middle(component));
    Wait(0.05);
    Input::Now().Lift(finger);
    Wait(0.05);
  }
  static MultiDownloadIcon& Badge(const MenuItem& card) {
    return **card.Object().GetBelow<MultiDownloadIcon>(true).begin();
  }
  static LoadingScreenController& Screen() { return **LoadingScreenController::Instance; }
};

TEST_F(CardsTest, ATapFetchesAGameAndOpensItOnceTheBarIsFull) {
  MenuItem& card = Card(2);
  EXPECT_EQ(card.CurrentState(), State::ToDownload);
  const double tapped = world->Time();
  Tap(card);
  EXPECT_TRUE(Screen().IsShown());
  EXPECT_EQ(card.CurrentState(), State::Downloading);
  // The pause comes when the pack is on the device and the game has not yet opened.
  WaitUntil([&] { return std::filesystem::exists(folder / "data/episodes/ants_2-scene/0.pack"); });
  for (const bool paused : {true, false}) world->TellPause(paused);  // the bar goes on
  WaitUntil([&] { return world->ActiveScene() == "Game2"; });
  EXPECT_GE(world->Time() - tapped, 4);  // 2 s to 90 %, 1 s to the end, 1 s of rest
  EXPECT_FALSE(Screen().IsShown()) << "it would be seen over the game";
  EXPECT_EQ(*catalogue::GameSceneModel::s_currentEpisode, "ants");
  EXPECT_EQ(*catalogue::GameSceneModel::s_currentGameIndex, 2);
  EXPECT_FALSE(*catalogue::GameSceneModel::s_isStoryGame);
  Wait(1);
  EXPECT_FALSE(menu::MenuItemUtils::IsPackSceneLoading());

  int opened = 0;
  // The active scene is already Game2, so its name would not show the second opening; the change
  // of scene is counted instead.
  world->onSceneChanged.Add([&](std::string, std::string) { ++opened; });
  MenuItem::ReloadGamePack({ItemType::Game, "ants", 2});  // once more
  WaitUntil([&] { return opened == 1; });
  EXPECT_EQ(world->ActiveScene(), "Game2");
  EXPECT_EQ(*catalogue::AppDataHandler::s_currentItemCategory, "new");
  Wait(1);

  catalogue::GamesData::SaveAsJustCompleted("ants", 2);
  OpenMenu();
  // The order of the next two cards matters: the first one made shows the game as just completed,
  // which uses up the mark.
  EXPECT_EQ(Card(2, -400).CurrentState(), State::RecentlyCompleted);
  EXPECT_EQ(Card(2).CurrentState(), State::Completed);  // the same game in another row
  MenuItem& third = Card(2, 400);
  Tap(third);
  EXPECT_FALSE(Screen().IsShown()) << "it is on the device";
  EXPECT_TRUE(*MenuItem::s_touchBlocked);
  WaitUntil([&] { return world->ActiveScene() == "Game2"; });
}

TEST_F(CardsTest, AGameOfAnEarlierVersionShowsThatItIsFetchedAnew) {
  // This pack is complete as a file, so the card offers to play it, but its scene names something
  // the app does not know. That shows only when it is opened, and then it is fetched again.
  WriteData("episodes/ants_2-scene/0.pack",
            ZipOf({{"episodes/ants/game2/scene.json", R"({"objects": [{"name": "old", "Sprite": {"gone": 1}}]})"}}));
  MenuItem& card = Card(2);
  EXPECT_EQ(card.CurrentState(), State::ToPlay);
  server.mode = ContentServer::Mode::Stalls;
  Tap(card);
  WaitUntil([&] { return card.CurrentState() == State::Downloading; });
  (*EpisodeBundleDownloadService::Instance)->DisableSceneLaunch();  // the child touches the page
  server.mode = ContentServer::Mode::Works;
  Wait(1);
  Tap(card);
  WaitUntil([&] { return card.CurrentState() == State::Downloading; });
  WaitUntil([&] { return world->ActiveScene() == "Game2"; });
}

TEST_F(CardsTest, AGameThatItsStoryHasBroughtOpens) {
  server.Put("ants/ants_3.scene", ZipOf({{"episodes/ants/game3/scene.json", R"({"objects": []})"}}));
  server.mode = ContentServer::Mode::Stalls;
  MenuItem &first = Card(1, -400), &card = Card(2), &newest = Card(3, 400);
  // All three wait at the stalled server, with the second game behind the first.
  for (MenuItem* one : {&first, &card, &newest}) Tap(Badge(*one));
  Wait(1);
  // Puts the game on the device without the download service, as when a story has brought it
  // along. DefineMenuItemState then has to look at the files again.
  WriteData("episodes/ants_2-scene/0.pack", ZipOf({{"episodes/ants/game2/scene.json", R"({"objects": []})"}}));
  card.DefineMenuItemState(true);  // the child comes back to the page
  EXPECT_EQ(card.CurrentState(), State::ToPlay);
  Tap(card);  // though its own pack still waits behind another one
  WaitUntil([&] { return world->ActiveScene() == "Game2"; });

  world->TellPause(true);
  // The fetches of the other games are still open when the network goes, but the child is in a
  // game by now and must not see an alert about them.
  Device().network = Network::None;
  world->TellPause(false);
  Wait(1);
  EXPECT_EQ(ShownAlert(), nullptr) << "the open game lacks nothing";
}

TEST_F(CardsTest, TheBadgeFetchesAndNoMore) {
  MenuItem &first = Card(1, -200), &second = Card(2, 200);
  // The badge only fetches: no loading screen, and no game opens within three seconds after the
  // pack has come.
  Tap(Badge(first));
  EXPECT_FALSE(Screen().IsShown());
  EXPECT_EQ(first.CurrentState(), State::Downloading);
  WaitUntil([&] { return first.CurrentState() == State::ToPlay; });
  Wait(3);
  EXPECT_EQ(world->ActiveScene(), "MainMenu");

  // Two fingers come up together: the first one opens its game, the other one does not disturb that.
  const int fingers[] = {Input::Now().PutDown(Middle(first)), Input::Now().PutDown(Middle(second))};
  Wait(0.05);
  // No step lies between the two lifts, so both taps arrive together, in this order.
  for (const int finger : fingers) Input::Now().Lift(finger);
  WaitUntil([&] { return world->ActiveScene() != "MainMenu"; });
  EXPECT_EQ(world->ActiveScene(), "Game1");
}

TEST_F(CardsTest, AFetchedGameOpensThoughThePageWasTouchedMeanwhile) {
  // Stands for a child's touch on the page, which calls off the opening that was planned. It must
  // not spoil a later tap, neither during the fetch of game 1 nor after that of game 2.
  const auto touchPage = [] { (*EpisodeBundleDownloadService::Instance)->DisableSceneLaunch(); };
  for (const int game : {1, 2}) {
    SCOPED_TRACE(game);
    MenuItem& card = Card(game);
    Tap(Badge(card));
    if (game == 1) touchPage();  // while it is fetched
    WaitUntil([&] { return card.CurrentState() == State::ToPlay; });
    if (game == 2) touchPage();  // when it is there
    Wait(1);
    Tap(card);
    WaitUntil([&] { return world->ActiveScene() == "Game" + std::to_string(game); });
    Wait(1);
    OpenMenu();
  }
}

TEST_F(CardsTest, AnItemWithoutFilesIsGivenUpAndNothingElse) {
  MenuItem::LoadVideoPack("nowhere");
  Wait(1);
  EXPECT_EQ(errors, std::vector<std::string>{"There are no bundles for " + VideosData::GetItemKey("nowhere")});
  errors.clear();
  EXPECT_FALSE(MenuItem::IsSomethingOpening());
}

TEST_F(CardsTest, OnlyWhatWasChosenLastOpens) {
  MenuItem& second = Card(2);
  // Game 1 is asked for first and game 2 straight after, with no step between; the later wish
  // replaces the earlier one.
  MenuItem::LoadGamePack("ants", 1);
  second.OnClickAction(true);
  WaitUntil([&] { return world->ActiveScene() != "MainMenu"; });
  EXPECT_EQ(world->ActiveScene(), "Game2");
}

TEST_F(CardsTest, AThumbOnAnotherCardOpensNothing) {
  const MenuItem &first = Card(1), &second = Card(2, 500);
  const int thumb = Input::Now().PutDown(Middle(first));
  Wait(0.05);
  Tap(second);
  // The thumb leaves its card only now, after the tap on the other one, and must not open Game1.
  Input::Now().Lift(thumb);
  WaitUntil([&] { return world->ActiveScene() != "MainMenu"; });
  EXPECT_EQ(world->ActiveScene(), "Game2");
}

TEST_F(CardsTest, TapsAreToldFromDragsAndRepetitions) {
  MenuItem& card = Card(1);
  auto& input = Input::Now();
  const Vec2 place = Middle(card);
  // The limit lies between 39 and 40 on the screen: the finger that moved 39 still taps, the one
  // that moved 40 drags.
  for (const auto& [way, taps] : {std::pair(Vec2{39, 0}, true), std::pair(Vec2{0, 40}, false)}) {
    Device().network = Network::None;  // so that a tap is seen, and has no consequence
    const int finger = input.PutDown(place);
    Wait(0.05);
    input.MoveTo(finger, place + way);
    Wait(0.05);
    input.Lift(finger);
    Wait(0.05);
    EXPECT_EQ(delivery::AlertManager::IsPopUpShown(), taps) << way.x << " " << way.y;
    if (taps) AnswerAlert(AlertAnswer::Positive);
    Wait(0.3);
  }
  Tap(card);
  AnswerAlert(AlertAnswer::Positive);
  Step();
  Tap(card);  // within 0.2 s
  EXPECT_FALSE(delivery::AlertManager::IsPopUpShown());
  EXPECT_EQ(card.CurrentState(), State::ToDownload);

  Wait(0.3);
  *MenuItem::s_touchBlocked = true;
  // A block that stays on lifts itself: it is still there before the sixth press, which is
  // swallowed like the others, and gone after it. The seventh tap works.
  for (int press = 1; press <= 6; ++press) {
    EXPECT_TRUE(*MenuItem::s_touchBlocked) << press;
    Tap(card);
    EXPECT_FALSE(delivery::AlertManager::IsPopUpShown());
  }
  EXPECT_FALSE(*MenuItem::s_touchBlocked);
  Tap(card);
  EXPECT_TRUE(delivery::AlertManager::IsPopUpShown());
}

TEST_F(CardsTest, AFailedDownloadCanBeTriedAgain) {
  server.mode = ContentServer::Mode::Refuses;
  MenuItem& card = Card(1);
  EpisodeBundleDownloadService::OnTilesOutdated->Add([&] { card.DefineMenuItemState(false); });  // as the menu does
  Tap(card);
  WaitUntil([&] { return ShownAlert() != nullptr; });
  AnswerAlert(AlertAnswer::Positive);
  // The refused download ends with the card as it was, so the second tap can start from the
  // beginning once the server works.
  WaitUntil([&] { return card.CurrentState() == State::ToDownload; });
  Wait(2);
  EXPECT_FALSE(Screen().IsShown());
  server.mode = ContentServer::Mode::Works;
  Wait(2);
  Tap(card);
  WaitUntil([&] { return world->ActiveScene() == "Game1"; });
}

// The menu goes at any moment: while the finger is down, while the content comes, while the badge says "done".
TEST_F(CardsTest, TheMenuCanBeLeftAtAnyMoment) {
  for (const float seconds : {0.02f, 0.3f, 1.1f, 2.5f, 3.5f}) {
    MenuItem &first = Card(1, -200), &second = Card(2, 200);
    first.LoadCover();
    Tap(Badge(first));
    // The early rounds, 0.02 s and 0.3 s, leave while another card waits to open; from 1.1 s on
    // the tapped card is the one whose badge was already fetching.
    Tap(seconds < 1 ? second : first);
    Wait(seconds);
    WaitUntil([] { return !toolkit::SceneTransition::IsRunning(); });  // nobody gets in between
    OpenMenu();
    (*EpisodeBundleDownloadService::Instance)->DisableSceneLaunch();
    // Time for whatever the former menu still had under way to end; an error from it would land in
    // the list.
    Wait(3);
  }
  std::erase_if(errors,
                [](const std::string& line) { return line.starts_with("[ItemIconLoader]"); });  // no such covers
}

// ---- pieces

TEST_F(CardsTest, AnIconIsLoadedOnceForAll) {
  const auto loader = *catalogue::ItemIconLoader::Instance;
  CancelSource leaves;
  PictureRef first, second;
  bool isLeft = false;
  const auto ask = [&](PictureRef& icon, CancelToken token = {}) {
    return TakeIcon(loader->LoadGameIconAsync("littering", 1, token), [&](PictureRef loaded) { icon = loaded; });
  };
  // Both ask before the icon is there and must get the same picture. The third request is
  // cancelled and gets an empty one, without disturbing them.
  auto a = ask(first), b = ask(second);
  auto c =
      TakeIcon(loader->LoadGameIconAsync("friendship", 1, leaves.Token()), [&](PictureRef icon) { isLeft = !icon; });
  EXPECT_FALSE(loader->IsAllIconsLoaded());
  leaves.Cancel();
  Wait(0.2);
  EXPECT_TRUE(first && first == second);
  EXPECT_TRUE(isLeft);
  PictureRef third;
  ask(third);
  EXPECT_EQ(third, first) << "at once";
  loader->UnloadAllMenuIcons();
  ask(third);
  Wait(0.2);
  // After the unloading the icon is read anew, so it is a different picture.
  EXPECT_NE(third, first);

  int warnings = 0, failures = 0;
  LogListener all([&](LogLevel level, const std::string&) {
    warnings += level == LogLevel::Warning;
    failures += level == LogLevel::Error;
  });
  loader->LoadGameIconAsync("nobody", 1);
  Wait(0.5);
  EXPECT_TRUE(loader->IsAllIconsLoaded());
  // A missing icon costs four warnings and then a single error, and must not leave the loader
  // waiting for ever.
  EXPECT_EQ(warnings, 4);
  EXPECT_EQ(failures, 1);
}

TEST_F(CardsTest, TheBadgeSaysOnceThatAllIsThere) {
  MultiDownloadIcon& badge = Badge(Card(1));
  int told = 0;
  badge.OnDownloadCompleteAnimation = [&] { ++told; };
  const CancelToken token;
  badge.UpdateProgress(0, token);
  EXPECT_FALSE(badge.IsDownloadAnimationRunning());
  badge.UpdateProgress(0.5f, token);
  EXPECT_TRUE(badge.IsDownloadAnimationRunning());
  badge.RequestStopDownloadAnimation();
  badge.StartDownloadAnimation();
  EXPECT_FALSE(badge.IsDownloadAnimationRunning()) << "the arrows are still on their way";
  Wait(1.6);
  // Full is reported twice, as 1.2 and as 1, and told once, between 2.4 s and 2.8 s later.
  for (const float progress : {0.7f, 1.2f, 1.0f}) badge.UpdateProgress(progress, token);
  Wait(2.4);
  EXPECT_EQ(told, 0);
  Wait(0.4);
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(badge.IsDownloadAnimationRunning());

  badge.SetToDownloadState();  // the maker has replaced it meanwhile
  EXPECT_EQ(badge.Object().Child("badge")->Get<Image>()->colour.a, 1);
  // After the reset the badge starts over and tells a second time.
  badge.UpdateProgress(1, token);
  Wait(2.8);
  EXPECT_EQ(told, 2);
}

TEST_F(CardsTest, TheLoadingBarIsFullOnlyWhenAllIsThere) {
  using delivery::BundleDownloadService;
  const auto bar = [] {
    const auto background = Screen().Object().Child("panel/bar")->Get<Rectangle>();
    return background->Object().Child("fill")->Get<Rectangle>()->Size().x / background->Size().x;
  };
  EXPECT_FALSE(Screen().GetTaskCompletionSource());
  const struct {
    bool slow;
    float loadedAfter;
    float interruptedFrom, interruptedTo;  // seconds; the bar stands still
    float full;                            // when all has been shown
  } cases[] = {{false, 0.5f, 0, 0, 4}, {true, 20, 0, 0, 22}, {false, 10, 0, 0, 12}, {false, 1, 1.5f, 3, 7}};
  // Content that comes early does not shorten the 4 s. Content that comes after 10 s finds the bar
  // waiting at 90 %, and the end and the rest follow: 10 + 1 + 1 = 12, as 20 + 2 = 22 in the slow
  // case. After an interruption the full time runs again from the retry: 3 + 4 = 7.
  for (const auto& c : cases) {
    SCOPED_TRACE(c.full);
    Screen().ShowLoadingScreen(c.slow);
    const auto shown = *Screen().GetTaskCompletionSource();
    const double start = world->Time();
    const auto wait = [&](double until) { Wait(start + until - world->Time()); };
    wait(c.loadedAfter);
    if (c.loadedAfter > 5) EXPECT_GE(bar(), 0.899f);
    EXPECT_LT(bar(), 0.981f);
    Screen().UpdateProgress(1);
    if (c.interruptedTo > 0) {
      wait(c.interruptedFrom);
      (*BundleDownloadService::OnDownloadInterrupted)();
      const float stopped = bar();
      wait(c.interruptedTo);
      EXPECT_EQ(bar(), stopped);
      (*BundleDownloadService::OnRetryDownloadProcessed)();
    }
    wait(c.full - 0.1);
    EXPECT_EQ(bar(), 1);
    // Here the bar is full but the rest is still on, so whoever waits for the screen is not yet
    // let go.
    EXPECT_FALSE(shown.IsOver());
    wait(c.full + 0.15);
    EXPECT_TRUE(shown.IsOver());
    wait(c.full + 1);
    EXPECT_FALSE(Screen().IsShown());
  }
}

TEST_F(CardsTest, TheStorySlidersFilmsFillAndItsGamesCanBeOpened) {
  const auto film = Copy(*LoadAsset<Template>("templates/StoryVideoSection"), FindByName("canvas")).Get<StorySection>();
  const auto fill = film->Object().Child("fill")->Get<Rectangle>();
  film->SetWidth(338);  // the bar leaves a gap at both ends
  film->Init("video-part-1", {});
  for (const auto& [value, width] :
       {std::pair(0.1f, 42), std::pair(0.2f, 60), std::pair(1.0f, 300), std::pair(0.0f, 0)}) {
    // At width 338 a full bar is 300 long, so 0.2 gives 60. 0.1 would give 30, but a film once
    // started shows at least 42; 0 shows nothing.
    film->SetFill(value);
    EXPECT_FLOAT_EQ(fill->Size().x, width) << value;
  }

  *StoryPageDataProcessor::s_currentEpisode = "littering";
  const auto game = Copy(*LoadAsset<Template>("templates/StoryGameSection"), FindByName("canvas")).Get<StorySection>();
  int asked = 0;
  game->Init("Game1", [&] { ++asked; });
  Step();
  Tap(*game);
  Wait(0.3);
  const int before = asked;  // no more than what its cover allowed
  Tap(*game);
  EXPECT_EQ(asked, before + 1);
  game->Show();
  game->Show();
  Wait(0.5);
  const auto icon = game->Object().Child("icon");
  EXPECT_EQ(icon->Scale(), (Vec2{1, 1}));
  Tap(*icon->Get<Rectangle>());  // both a press and a click: the player opens a game once
  EXPECT_GT(asked, before + 1);
  game->Hide();
  game->Show();
  game->Hide();  // the last word counts
  Wait(0.5);
  EXPECT_EQ(icon->Scale(), Vec2());
}

}  // namespace
