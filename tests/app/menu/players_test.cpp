// Stories, videos and what comes at their end, as children use them: with fingers on everything, at any moment.
#include <cstdlib>
#include <set>

#include "app/whole_app.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_scene_model.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "delivery/episode_bundle_delete_service.h"
#include "delivery/episode_bundle_download_service.h"
#include "delivery/zelk_cdn_settings.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "engine/scene/camera.h"
#include "localization/languages.h"
#include "localization/languages_selector.h"
#include "menu/background_input_handler.h"
#include "menu/end_screens/final_screens.h"
#include "menu/main_menu_controller.h"
#include "menu/players/story_page.h"
#include "menu/players/video_page.h"
#include "minigame/game_event_manager.h"
#include "toolkit/scene/scene_transition.h"

using namespace engine;
using namespace catalogue;
using namespace menu;

namespace {

// Plays through stories, videos and games in the whole app, from the card in the menu to the end
// screens and home again. Each test of the fixture starts in the main menu, and its helpers open a
// card, wait for the scene behind it and then use the controls as fingers would. Much state lives
// in statics that outlast the scenes, such as the current episode and the index of the story's
// film, and many checks follow it from one scene to the next. A few tests do without the fixture
// and check the slider's arithmetic, the resuming of a story and the order of films and games.
class PlayersTest : public WholeApp {
 protected:
  void SetUp() override {
    Open("scenes/IntroScene");
    WaitForMenu();
    catalogue::AppDataHandler::BuiltInEpisodes->push_back("exercise");  // nothing is fetched here
  }
  // Does nothing unless the environment variable PICTURES is set. Drawing is on only for the
  // picture, and the extra 0.1 seconds pass only in such runs, so no check may depend on them.
  void Look(const std::string& name) {  // films are decoded only while somebody looks
    if (!std::getenv("PICTURES")) return;
    world.draws = true;
    Wait(0.1f);
    world.draws = false;
    Picture(name);
  }

  // Sets the page directly instead of tapping its tab, then searches all its cards for the key. A
  // key that isn't there fails the test.
  void OpenCard(catalogue::PageType page, const std::string& itemKey) {
    (*MainMenuController::Instance)->SetActivePage(page);
    Wait(1);
    for (const auto& card : (*PageController::ActivePage)->Object().GetBelow<MenuItem>())
      if (card->ItemKey() == itemKey) {
        const Vec2 at = card->Object().Get<Rectangle>()->ToScreen({});  // it may have to be pushed into sight first
        const bool isSeen = at.x < ScreenSize().x && at.y > 0 && at.y < ScreenSize().y;
        // A finger can't hit a card outside the screen, so such a card gets its click by a direct
        // call.
        return isSeen ? Tap(card->Object()) : card->OnClickAction(true);
      }
    FAIL() << "there is no card " << itemKey;
  }
  // The scene must be there first, because Screen() looks for an object inside it. The last half
  // second lets the film get under way.
  void WaitForFilm(const std::string& scene) {
    WaitUntil([&] { return world.ActiveScene() == scene; });
    WaitUntil([this] { return Screen().IsPlaying(); });
    Wait(0.5f);
  }
  void OpenStory(const std::string& episode) {
    OpenCard(catalogue::PageType::Stories, catalogue::StoriesData::GetItemKey(episode));
    WaitForFilm("StoryPlayer");
  }
  void OpenVideo(const std::string& episode) {
    OpenCard(catalogue::PageType::Videos, catalogue::VideosData::GetItemKey(episode));
    WaitForFilm("VideoPlayer");
  }
  // Scenes of games are told apart only by the beginning of their names, so this accepts any game;
  // tests that care check the episode or the index afterwards.
  void WaitForGame() {
    WaitUntil([this] { return world.ActiveScene().starts_with("Game"); });
    Wait(1);
  }
  // The wait covers the fading in, as the controls have to be there before they can be tapped.
  void ShowControls() {
    Tap("player/anywhere");
    Wait(0.6f);
  }
  void GoHome() {
    Tap("corner-buttons/left");
    WaitForMenu();
  }

  // The last request in the device's record counts. If there was none, the text stays empty and
  // the answer is no.
  static bool IsScreenKeptOn() {
    std::string last;
    for (const DeviceCall& call : DeviceRecord())
      if (call.kind == "KeepScreenOn") last = call.arguments.front();
    return last == "yes";
  }

  // Looked up at each call, since every player scene brings a screen of its own.
  FilmScreen& Screen() { return Get<FilmScreen>("film/screen"); }
  // A place on the slider, from 0 to 1.
  void MoveOnSlider(int finger, float value, float seconds = 0.5f) {
    // A marker with both anchors at the same fraction of the slider's way lies exactly there: 0.5
    // is the middle, whatever the width. It must exist until the finger has arrived.
    auto& end = MakeObject("finger's end", Object("player/controls/slider/way"));
    end.Add<Rectangle>().SetAnchors({{value, 0.5f}, {value, 0.5f}});
    end.Get<Rectangle>()->SetAnchoredPlace({});
    Move(finger, end, seconds);
    Destroy(end);
  }
  std::vector<std::string> Recommended(const FinalScreen& screen) {
    std::vector<std::string> keys;
    for (const auto& card : screen.cards) keys.push_back(card._menuItem->ItemKey());
    return keys;
  }
};

// The story consists of films with two games between them. The test wins both, reaches the end
// screen, starts again, and finally leaves in the middle of a win.
TEST_F(PlayersTest, AStoryLeadsThroughItsGamesToTheEndScreen) {
  OpenStory("friendship");
  Look("film");
  ShowControls();
  Look("controls");
  // Nothing is touched for this long, so the controls must have faded out by then.
  Wait(3.5f);
  EXPECT_EQ(Get<CanvasGroup>("player/controls").alpha, 0) << "they hide by themselves";

  for (const int game : {1, 2}) {
    WaitForGame();
    EXPECT_TRUE(*catalogue::GameSceneModel::s_isStoryGame);
    EXPECT_GT(Music(), 0);
    (*minigame::GameEventManager::OnFinishGame)();
    finished = 0;
    WaitForFilm("StoryPlayer");
    // Films are counted from 0, so after game 1 comes film 1, which is the second one.
    EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, game);
    EXPECT_FALSE(catalogue::GamesData::IsCompleted("friendship", game)) << "that is for games played on their own";
  }
  ShowControls();
  Look("last-part");

  // This reference also tells later when the old player is gone.
  const auto story = *StoryPageUIController::Instance;
  WaitUntil([&] { return story->IsRecommendedPanelShown(); });
  Wait(3);
  Look("end");
  EXPECT_TRUE(catalogue::StoriesData::IsCompleted("friendship"));
  EXPECT_TRUE(catalogue::StoriesData::IsWatched("friendship"));
  const auto keys = Recommended(*story->finalScreen);
  // A set drops duplicates, so a size of 3 means that no card repeats another. The story just seen
  // must not be offered either.
  EXPECT_EQ(std::set(keys.begin(), keys.end()).size(), 3);
  EXPECT_FALSE(std::ranges::count(keys, catalogue::StoriesData::GetItemKey("friendship")));
  story->finalScreen->Hide(0.5f);  // and back, as after a replay that failed
  Wait(1);
  story->finalScreen->Show(0.5f);
  Wait(3);
  // The suggestions are chosen once for an end screen; showing it again must not shuffle them
  // under the child's eyes.
  EXPECT_EQ(Recommended(*story->finalScreen), keys);

  Tap("corner-buttons/right");  // once more
  // The new player's scene has the same name as the old one, so WaitForFilm alone could be content
  // with the old scene.
  WaitUntil([&] { return !story; });
  WaitForFilm("StoryPlayer");
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 0);
  ShowControls();
  GoHome();
  OpenStory("friendship");
  // Leaving for the menu and coming back through the card starts from the beginning as well.
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 0);

  WaitForGame();
  // Home is tapped first and the win arrives while the game is closing; the way home must prevail,
  // and three seconds later the menu must still be there.
  Tap("corner-buttons/left");
  (*minigame::GameEventManager::OnFinishGame)();  // won on the way home
  WaitForMenu();
  Wait(3);
  EXPECT_EQ(world.ActiveScene(), "MainMenu");
}

// The language of a film is settled when its player opens, so the change is made in the menu
// between two openings of the same video.
TEST_F(PlayersTest, FilmsSpeakTheLanguageThatIsChosenWhileTheAppRuns) {
  OpenVideo("friendship");
  EXPECT_EQ(Screen().Language(), "eng");
  ShowControls();
  GoHome();
  localization::Languages::SetCurrent("German");
  (*localization::LanguagesSelector::s_onLanguageSelected)();  // as the parents' settings do
  OpenVideo("friendship");
  EXPECT_EQ(Screen().Language(), "deu");
}

TEST_F(PlayersTest, TheSliderLeadsToEveryFilmAndEveryGame) {
  OpenStory("art");
  // A reference into the current player, so it may only be used until the game opens and that
  // scene goes.
  const auto& offsets = (*StoryPageDataProcessor::Instance)->sectionsSliderOffsets;
  // Section n lies between its own offset and the next one. Films have the even sections and games
  // the odd ones, so section 2 is the second film and section 3 the second game.
  const auto middle = [&](std::size_t section) { return (offsets[section] + offsets[section + 1]) / 2; };
  ShowControls();
  // The finger takes the knob 30 to the left of its middle, which must work even at the very
  // beginning of the slider.
  SceneObject& edge = MakeObject("edge", Object("player/controls/slider/way/knob"));  // it sticks out of the slider
  edge.Add<Rectangle>().SetAnchoredPlace({-30, 0});
  int finger = Press(edge);
  // Taking hold of the knob stops the film, and the picture then follows the finger.
  EXPECT_FALSE(Screen().IsPlaying());
  MoveOnSlider(finger, middle(2));
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 1);
  Look("dragging");
  MoveOnSlider(finger, 1);
  // Whole-number division: five offsets give 5 / 2 = 2, the index of the third and last film.
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, static_cast<int>(offsets.size()) / 2);
  const auto& clip = *Screen().Clip();
  Wait(0.3f);
  // At 25 frames a second the knob's far end stops at least three seconds before the film does.
  EXPECT_LE(Screen().Frame(), clip.Frames() - 3 * 25) << "there is something left to see";
  MoveOnSlider(finger, 0.1f);
  Lift(finger);
  Wait(0.5f);
  EXPECT_TRUE(Screen().IsPlaying());
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 0);
  EXPECT_EQ(Get<CanvasGroup>("player/controls").alpha, 0);

  ShowControls();
  finger = Press("player/controls/slider/way/knob");
  MoveOnSlider(finger, middle(3));
  Wait(0.4f);
  Look("on-a-game");
  // Over a game the slider only shows where it is; the game opens when the finger is lifted.
  Lift(finger);
  WaitForGame();
  // This is the game's number in its episode, not its position in the story.
  EXPECT_EQ(*catalogue::GameSceneModel::s_currentGameIndex, 3) << "the second game of this story";
  Tap("corner-buttons/right");
  Wait(0.6f);
  Tap("skip/panel/accept");
  WaitForFilm("StoryPlayer");
  // Skipping a game counts like finishing it: the film after the second game follows.
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 2);

  ShowControls();
  Tap("player/controls/play");
  // Longer than the controls need to hide while a film is running.
  Wait(4);
  EXPECT_EQ(Get<CanvasGroup>("player/controls").alpha, 1) << "while it is paused they stay";
  Look("paused");
  // Several sections carry the same name, and the tap goes to the first one, which is the story's
  // first game with number 2.
  Tap("player/controls/slider/sections/StoryGameSection/icon");
  WaitForGame();
  EXPECT_EQ(*catalogue::GameSceneModel::s_currentGameIndex, 2);
}

TEST(Players, TheSliderIsSharedOutAmongFilmsAndGames) {
  const World world;
  StoryPageDataProcessor story;
  // The shares add up to 1, so the sections begin at 0, 0.3, 0.35, 0.65 and 0.7.
  story.SetupSections({{0.3f, true}, {0.05f, false}, {0.3f, true}, {0.05f, false}, {0.3f, true}});
  const struct {
    float value;
    int section;
    float progress;
  } cases[] = {{0, 0, 0}, {0.15f, 0, 0.5f}, {0.3f, 0, 1}, {0.325f, 1, 0.5f}, {0.35f, 1, 1}, {0.5f, 2, 0.5f}, {1, 4, 1}};
  for (const auto& c : cases) {
    const auto [section, progress] = story.GetSectionIndexAndProgress(c.value);
    EXPECT_EQ(section, c.section) << c.value;
    EXPECT_NEAR(progress, c.progress, 0.001f) << c.value;
  }
}

TEST(Players, AStoryGoesOnAfterItsGamesAndAnotherOneBeginsAtItsFirstFilm) {
  const World world;
  StoryPageUIController::SetupScene("ants", {});
  *StoryPageDataProcessor::s_currentStoryVideoIndex = 2;
  // The same episode again means coming back from a game, so the index stays at 2. Another episode
  // sets it to 0.
  StoryPageUIController::SetupScene("ants", {});
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 2);
  StoryPageUIController::SetupScene("bees", {});
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 0);
}

TEST(Players, EveryStoryHasAFilmBeforeAndAfterEachGame) {
  World world;
  MakeObject("catalogue").Add<catalogue::AppDataHandler>();
  world.Step();
  ASSERT_FALSE(catalogue::StoriesData::CategoriesData->empty());
  for (const auto& row : *catalogue::StoriesData::CategoriesData)
    for (const std::string& episode : row.episodes) {
      const auto headers = catalogue::StoriesData::GetStoryHeaders(episode);
      // A film at both ends and one between any two games makes an odd number: two games need
      // three films, five parts in all.
      EXPECT_EQ(headers.size() % 2, 1) << episode;
      for (std::size_t i = 0; i < headers.size(); ++i) {
        const bool isFilm = catalogue::EpisodeUtils::IsVideoSceneHeader(headers[i]);
        EXPECT_EQ(isFilm, i % 2 == 0) << episode << ": " << headers[i];
        const std::string film = "episodes/" + episode + "/films/" + headers[i] + ".mp4";
        // Films of other episodes are not among the app's own content, so only those of built-in
        // ones are looked for.
        if (isFilm && catalogue::AppDataHandler::IsEpisodeBuiltIn(episode)) EXPECT_TRUE(HasContent(film)) << film;
      }
    }
}

TEST_F(PlayersTest, AVideoIsOneFilmOfAllParts) {
  // Music must be heard in the menu first, otherwise the silence checked below would prove
  // nothing.
  EXPECT_GT(Music(), 0);
  OpenVideo("friendship");
  EXPECT_EQ(Music(), 0) << "the film has its own";
  EXPECT_TRUE(IsScreenKeptOn());
  ShowControls();
  Look("video");
  const auto& films = Get<VideoPageDataProcessor>("player");
  int finger = Press("player/controls/slider/way/knob");
  // This order makes the slider jump forwards and backwards across the parts, not just from one to
  // the next.
  for (const std::size_t part : {2u, 0u, 1u}) {
    // All parts share one slider, so a place is the part's first frame plus 50, divided by the
    // frames of all parts together. The screen must then show that part at about its own frame 50.
    const auto frame = static_cast<float>(films.videoFrameOffsets[part] + 50);
    const float value = frame / static_cast<float>(films.totalFrames);
    MoveOnSlider(finger, value, 0.2f);
    Wait(0.1f);
    EXPECT_EQ(Screen().Clip(), films.videoClips[part]);
    EXPECT_NEAR(Screen().Frame(), 50, 2);
  }
  // Takes the finger by reference, so that it can be used again with the finger that is put down
  // in the replay.
  const auto goToTheEnd = [&] {
    MoveOnSlider(finger, 1);
    Lift(finger);
    WaitUntil([] { return (*VideoPageUIController::Instance)->IsRecommendedPanelShown(); }, 5);
  };
  goToTheEnd();
  EXPECT_TRUE(catalogue::VideosData::IsCompleted("friendship"));
  Wait(1);
  const Ref<VideoPageUIController> first = *VideoPageUIController::Instance;
  Tap("corner-buttons/right");  // once more
  // As with stories, the old player has to go before the new one is waited for, because the
  // scene's name is the same.
  WaitUntil([&] { return !first; });
  WaitForFilm("VideoPlayer");
  EXPECT_EQ(*VideoPageDataProcessor::s_currentEpisode, "friendship");
  ShowControls();
  finger = Press("player/controls/slider/way/knob");
  goToTheEnd();
  // At the end screen nothing is playing, so the device may go dark again.
  EXPECT_FALSE(IsScreenKeptOn());
  Wait(3);
  Look("video-end");
  Tap((*VideoPageUIController::Instance)->finalScreen->cards[1]._menuItem->Object());
  const std::string next = (*VideoPageUIController::Instance)->finalScreen->cards[1]._episode;
  // One video follows another in a scene of the same name, so the change of episode is the sign
  // that the new one has begun.
  WaitUntil([&] { return *VideoPageDataProcessor::s_currentEpisode == next; });
  WaitForFilm("VideoPlayer");
  EXPECT_EQ(preferences::Int("spent_on_" + catalogue::VideosData::GetItemKey(next)), 0)
      << "the time was the other one's";
  PressBack();
  WaitForMenu();
}

TEST_F(PlayersTest, AChildMayLeaveAtAnyMoment) {
  // With the 0.7 added below, the child leaves between 0.7 and 2.3 seconds after the player has
  // opened.
  for (const float seconds : {0.0f, 0.2f, 0.5f, 0.9f, 1.6f}) {
    OpenCard(catalogue::PageType::Stories, catalogue::StoriesData::GetItemKey("exercise"));
    // Waiting for the transition too makes the moments count from a player that is fully there.
    WaitUntil([this] { return world.ActiveScene() == "StoryPlayer" && !toolkit::SceneTransition::IsRunning(); });
    Wait(seconds + 0.7f);
    PressBack();
    WaitForMenu();
    EXPECT_FALSE(Object("loading/spinner").IsActive());
  }
  // In the moment in which the film ends and its game is being opened.
  OpenStory("exercise");
  ShowControls();
  // Three frames before the end the film runs out while the way home has already begun; the game
  // it leads to must not open any more.
  Screen().SetFrame(Screen().Clip()->Frames() - 3);
  Tap("corner-buttons/left");
  WaitForMenu();
  Wait(3);
  EXPECT_EQ(world.ActiveScene(), "MainMenu");
}

// A place between the cards, where only the ground takes fingers.
Vec2 Ground() {
  // Tries a grid of inner points and leaves out the edges. Only the topmost object at a point
  // counts, and its press must be handled by the background, not by a card or a button above it.
  for (int x = 1; x < 40; ++x)
    for (int y = 1; y < 30; ++y) {
      const Vec2 place = ScreenSize() * Vec2{x / 40.0f, y / 30.0f};
      const auto under = EventSystem::Current()->Raycast(place);
      if (!under.empty() && WhoHandles(Hook::PointerDown, under.front()) &&
          WhoHandles(Hook::PointerDown, under.front())->Get<BackgroundInputHandler>())
        return place;
    }
  // A made-up place could land on a card, so the test fails here instead.
  throw std::runtime_error("there is no ground");
}

TEST_F(PlayersTest, ALaunchThatIsGivenUpBeginsAnewWithTheNextTap) {
  const auto tapVideo = [this] { OpenCard(PageType::Videos, VideosData::GetItemKey("exercise")); };
  tapVideo();
  EXPECT_TRUE(MenuItem::IsSomethingOpening());
  // A touch on the ground between tapping a card and the change of scene calls the launch off.
  const int finger = Input::Now().PutDown(Ground());
  Wait(0.1f);
  Input::Now().Lift(finger);
  EXPECT_FALSE(MenuItem::IsSomethingOpening()) << "cards take taps at once";
  // Long enough for a launch that was not really called off to show itself.
  Wait(3);
  EXPECT_EQ(world.ActiveScene(), "MainMenu");
  tapVideo();
  WaitForFilm("VideoPlayer");
}

// What a story's game needs is gone, and so is the server.
TEST_F(PlayersTest, AStoryGoesOnWithoutAGameThatCantBeFetched) {
  OpenStory("pillow");
  delivery::EpisodeBundleDeleteService::ClearGameBundleCache("pillow", 1);
  // With the bundle deleted and an address where nothing lies, the game can neither be loaded nor
  // fetched.
  LoadData<delivery::ZelkCDNSettings>("settings/content-server")->UrlFromS3 = "build/nowhere/";
  // Two frames before the end, so that the game is wanted almost at once.
  Screen().SetFrame(Screen().Clip()->Frames() - 2);
  WaitUntil([] { return ShownAlert() != nullptr; });
  AnswerAlert(AlertAnswer::Positive);
  Wait(2);
  // The answer to the alert leaves the child in the player, where the play button goes on with the
  // next film and passes over the game.
  EXPECT_EQ(world.ActiveScene(), "StoryPlayer");
  Picture("without-game");
  Tap("player/controls/play");
  WaitForFilm("StoryPlayer");
  EXPECT_EQ(*StoryPageDataProcessor::s_currentStoryVideoIndex, 1) << "the film behind the game";
  ShowControls();
  GoHome();
}

// The way back to the story is closed for a while: the child plays on, and wins.
TEST_F(PlayersTest, AStorysGameThatCouldNotBeSkippedLeadsBackWhenItIsWon) {
  const auto server = LoadData<delivery::ZelkCDNSettings>("settings/content-server");
  // Kept as a copy, because the settings are changed below and have to be put back before the
  // story can be reached again.
  const std::string address = server->UrlFromS3;
  OpenStory("pillow");
  Screen().SetFrame(Screen().Clip()->Frames() - 2);
  WaitForGame();
  // Deleted only when the game is already running: it can go on, but the story it belongs to would
  // have to be fetched again.
  delivery::EpisodeBundleDeleteService::DeleteEpisodeBundles("pillow");
  server->UrlFromS3 = "build/nowhere/";
  // The record has to start empty, as the count further down covers only the two attempts to skip.
  ClearDeviceRecord();
  for (int i = 0; i < 2; ++i) {
    Tap("corner-buttons/right");
    Wait(0.6f);
    Tap("skip/panel/accept");
    WaitUntil([] { return ShownAlert() != nullptr; });
    AnswerAlert(AlertAnswer::Positive);
    Wait(2);
    EXPECT_TRUE(world.ActiveScene().starts_with("Game"));
  }
  EXPECT_EQ(
      std::ranges::count(DeviceRecord(), "game_left",
                         [](const DeviceCall& call) { return call.arguments.empty() ? "" : call.arguments.front(); }),
      1);
  server->UrlFromS3 = address;
  (*minigame::GameEventManager::OnFinishGame)();
  WaitForFilm("StoryPlayer");
}

// It is missing, or was made for another version of the app.
TEST_F(PlayersTest, AGameThatCantBeOpenedLeavesTheOneBefore) {
  OpenCard(PageType::Games, GamesData::GetItemKey("friendship", 1));
  WaitForGame();
  // Opening another card changes this category, so a launch that fails must put it back.
  const std::string row = *AppDataHandler::s_currentItemCategory;
  (*minigame::GameEventManager::OnFinishGame)();
  Wait(4);
  // Counting as built in, the episode is not fetched; the failure comes only when its scene is
  // loaded.
  AppDataHandler::BuiltInEpisodes->push_back("nowhere");
  ExpectError("cannot be loaded");
  const Ref<FinalGameScreen> screen = *FinalGameScreen::Instance;
  RecommendationCard& card = screen->cards[1];
  // The second card is turned into one for a game that doesn't exist, so that an ordinary tap
  // leads to the failure.
  card.SetupCard("nowhere", ItemType::Game, 1);
  Tap(card._menuItem->Object());
  EXPECT_TRUE(MenuItem::IsSomethingOpening());
  Wait(6);
  // Everything below uses the old end screen, so the test stops here if it went away together with
  // the failed launch.
  ASSERT_TRUE(screen);
  EXPECT_FALSE(MenuItem::IsSomethingOpening());
  EXPECT_EQ(*AppDataHandler::s_currentItemCategory, row);
  finished = 0;
  Tap("corner-buttons/right");  // once more
  WaitUntil([&] { return !screen; });
  WaitForGame();
  // Playing once more must mean the game that was really played, not the one that failed to open.
  EXPECT_EQ(*GameSceneModel::s_currentEpisode, "friendship");
}

// The system asks something, or another app comes.
TEST_F(PlayersTest, NothingOpensUnderAFingerThatIsTakenAway) {
  // The focus is away for half a second. The two seconds afterwards leave time for anything that
  // would wrongly open.
  const auto loseFocus = [this] {
    world.TellFocus(false);
    Wait(0.5f);
    world.TellFocus(true);
    Wait(2);
  };
  Press((*PageController::ActivePage)->GetCategory("games_popular")->Items().front()->Object());
  loseFocus();
  EXPECT_EQ(world.ActiveScene(), "MainMenu");
  EXPECT_FALSE(MenuItem::IsSomethingOpening());

  OpenStory("friendship");
  ShowControls();
  const auto& offsets = (*StoryPageDataProcessor::Instance)->sectionsSliderOffsets;
  // The knob is held over the first game, where lifting the finger would open it. Losing the focus
  // takes the finger away too, but must not count as a choice.
  MoveOnSlider(Press("player/controls/slider/way/knob"), (offsets[1] + offsets[2]) / 2);
  loseFocus();
  EXPECT_EQ(world.ActiveScene(), "StoryPlayer");
  // The film stays stopped after such a break and waits for the play button.
  EXPECT_FALSE(Screen().IsPlaying());
  Tap("player/controls/play");
  EXPECT_TRUE(Screen().IsPlaying());
}

TEST_F(PlayersTest, APausedAppGoesOnWhereItWas) {
  OpenStory("friendship");
  const int frame = Screen().Frame();
  world.TellPause(true);
  Input::Now().CancelAll();
  world.TellPause(false);
  Wait(0.2f);
  EXPECT_TRUE(Screen().IsPlaying());
  // At 25 frames a second 0.2 seconds are 5 frames, so the film goes on where it stood, neither
  // from the start nor ahead.
  EXPECT_NEAR(Screen().Frame(), frame + 5, 2);
}

TEST_F(PlayersTest, FilmsThatAreMissingOrBrokenTrapNobody) {
  StoryPageUIController::SetupScene("littering", {"video-part-1", "Game1", "video-part-9"});
  // The player is opened without a card, since the parts set up above are not those the catalogue
  // would give it.
  toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition("StoryPlayer", 1);
  WaitUntil([this] { return world.ActiveScene() == "StoryPlayer"; });
  Wait(9);
  EXPECT_EQ(world.ActiveScene(), "StoryPlayer");
  WaitForMenu();

  ExpectError("no pictures that can be read");
  OpenVideo("christmas");
  // The second part is replaced while the first is playing. The video must get past it and still
  // reach its end screen.
  Get<VideoPageDataProcessor>("player").videoClips[1] =
      std::make_shared<FilmClip>("broken", InMemory("no film at all"));
  WaitUntil([] { return (*VideoPageUIController::Instance)->IsRecommendedPanelShown(); });
}

TEST_F(PlayersTest, AfterAGameThereAreOthers) {
  OpenCard(catalogue::PageType::Games, catalogue::GamesData::GetItemKey("friendship", 1));
  WaitForGame();
  (*minigame::GameEventManager::OnFinishGame)();
  Wait(1.2f);
  Look("game-end-begins");
  Wait(3);
  Look("game-end");
  const auto screen = *FinalGameScreen::Instance;
  const auto keys = Recommended(*screen);
  EXPECT_EQ(std::set(keys.begin(), keys.end()).size(), 3);
  // The game just played must not be offered again at once.
  EXPECT_FALSE(std::ranges::count(keys, catalogue::GamesData::GetItemKey("friendship", 1)));
  Tap("FinalGameCharacter");
  Tap(Vec2{-6, 3});
  Tap(Vec2{6, 3});
  Wait(0.2f);
  Look("game-end-tapped");

  const RecommendationCard& card = screen->cards[2];
  // Copies, because the card disappears together with the end screen before the values are
  // compared.
  const std::string episode = card._episode;
  const int game = card._gameIndex;
  Tap(card._menuItem->Object());
  Wait(2);
  Look("game-end-chosen");
  WaitUntil([&] { return !screen; });
  WaitForGame();
  EXPECT_EQ(*catalogue::GameSceneModel::s_currentEpisode, episode);
  EXPECT_EQ(*catalogue::GameSceneModel::s_currentGameIndex, game);
  // A game chosen from an end screen is played on its own, so winning it must not lead into a
  // story.
  EXPECT_FALSE(*catalogue::GameSceneModel::s_isStoryGame);

  finished = 0;
  (*minigame::GameEventManager::OnFinishGame)();
  Wait(4);
  // The thumb rests on a card while another finger goes home; lifting it afterwards must not open
  // that card's game.
  const int thumb = Press((*FinalGameScreen::Instance)->cards[1]._menuItem->Object());
  Tap("corner-buttons/left");
  Lift(thumb);
  WaitForMenu();
}

TEST_F(PlayersTest, AGameOnceMoreSpeaksTheSameLanguage) {
  localization::Languages::SetCurrent("German");
  (*localization::LanguagesSelector::s_onLanguageSelected)();
  OpenCard(catalogue::PageType::Games, catalogue::GamesData::GetItemKey("friendship", 1));
  WaitForGame();
  const auto downloads = *delivery::EpisodeBundleDownloadService::Instance;
  // The first round finds the game's bundles still loaded. The second one has them all unloaded
  // before the replay, which must then load the German voices again by itself.
  for (const bool isAllGone : {false, true}) {  // as after the choice of another game that can't be fetched
    (*minigame::GameEventManager::OnFinishGame)();
    finished = 0;
    Wait(3);
    if (isAllGone) downloads->AbortAllDownloadsAndUnloadAllAsync();
    // Each round has an end screen of its own, and its disappearance shows that the replay has
    // begun.
    const Ref<FinalGameScreen> screen = *FinalGameScreen::Instance;
    Tap("corner-buttons/right");
    WaitUntil([&] { return !screen; });
    WaitForGame();
    EXPECT_TRUE(downloads->GetLoadedBundle("friendship_game1_german.audio"));
  }
}

// Whatever they do, there is a way home.
TEST_F(PlayersTest, TenWildFingersFindNothingToBreak) {
  OpenStory("littering");
  auto& input = Input::Now();
  // Keeping to x from 250 on spares the left corner, where one tap would end the whole experiment
  // early.
  const auto anywhere = [] { return Vec2{RandomFloat(250, 1900), RandomFloat(0, 1080)}; };  // but not on "home"
  for (int round = 0; round < 400; ++round) {
    std::vector<int> fingers;
    for (int i = RandomInt(1, 4); i > 0; --i) fingers.push_back(input.PutDown(anywhere()));
    Wait(RandomFloat(0, 0.2f));
    // The fingers jump in one step, so a press can end on something quite different from where it
    // began.
    for (const int finger : fingers) input.MoveTo(finger, anywhere());
    Wait(RandomFloat(0, 0.1f));
    for (const int finger : fingers) input.Lift(finger);
    Wait(RandomFloat(0, 0.3f));
  }
  // The last taps may have started a change of scene, and it has to finish before the way back is
  // tried.
  WaitUntil([] { return !toolkit::SceneTransition::IsRunning(); });
  Wait(2);
  // The fingers may have ended up in a film, a game or an end screen, so back is pressed as often
  // as it takes to reach the menu.
  while (world.ActiveScene() != "MainMenu") {
    Wait(0.7f);
    PressBack();
    Wait(2);
  }
}

}  // namespace
