// From the start of the app into a game and back, as a child does it.

#include "app/whole_app.h"
#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_audio_data.h"
#include "catalogue/game_scene_model.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/notification_controller.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/scene/audio.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/canvas_items.h"
#include "engine/screen/input.h"
#include "localization/languages.h"
#include "localization/localization_helper.h"
#include "menu/ui_buttons.h"
#include "minigame/game_audio_manager.h"
#include "minigame/game_event_manager.h"
#include "shell/intro.h"
#include "toolkit/scene/scene_transition.h"
#include "toolkit/sound/background_music.h"
#include "toolkit/storage/app_preferences.h"

namespace shell {
namespace {

using namespace engine;
using minigame::Spot;

class StartTest : public WholeApp {
 protected:
  StartTest() {  // a new device; what is still being fetched at the end finds its folder
    // Static, because googletest makes a new fixture for each test: the first gets device_0, the
    // next device_1, and none finds what another has saved.
    static int devices = 0;
    SetDataFolder(DataFolder() + "/device_" + std::to_string(devices++));
  }
  // The new scene is active before the fade over it has ended, and taps do not get through until
  // then, so both conditions are needed.
  void WaitForScene(const std::string& name) {
    WaitUntil([&] { return world.ActiveScene() == name && !toolkit::SceneTransition::IsRunning(); });
  }
  void OpenFootball() {  // from the list of all games
    for (const auto& label : Object("menu").GetBelow<Label>())
      if (label->GetText() == "friendship - Game2") {
        // Moves the list down by a twentieth at a time until the label is at least 100 above the
        // lower edge of the screen, where a tap can reach it. The wait in between lets the label
        // follow the list before it is measured again.
        auto& list = Get<ScrollView>("menu/games");  // the more games there are, the further down it is
        while (label->Area().ToScreen({}).y < 100) list.SetVerticalPlace(list.ScrollPlace().y - 0.05f), Wait(0);
        Tap(label->Object());
      }
    WaitForScene("Game2");
  }
  Image& Overlay() { return Get<Image>("[Scene Transition Controller]/Image"); }
};

TEST_F(StartTest, LeadsThroughTheIntroIntoAGameAndBack) {
  Open("IntroScene");
  for (const char* name : {"[Scene Transition Controller]", "[Shelf Data Controller]", "[Notification Controller]",
                           "[Background Music Controller]", "[Rate Us Controller]"})
    EXPECT_TRUE(Exists(name)) << name;
  EXPECT_FALSE(Input::Now().multiTouch);
  Wait(1.3f);
  Picture("intro-begins");
  Wait(1.5f);
  Picture("intro-ends");
  WaitUntil([&] { return world.ActiveScene() == "MainMenu"; });
  // The scenes are swapped while the screen is covered: MainMenu is active already, but the
  // overlay is still opaque. The wait below lasts until it has gone.
  EXPECT_EQ(Overlay().colour, kWhite);
  WaitForScene("MainMenu");
  EXPECT_EQ(toolkit::SceneTransition::_instance().previouSceneName, "IntroScene");

  // Goes from the menu through the list into the second game. It runs twice, so the second time
  // shows that leaving a game left nothing behind that blocks the next one.
  const auto play = [&] {
    toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition("TestScene", 1);
    WaitUntil([&] { return world.ActiveScene() == "TestScene"; });
    Tap("GameButton");  // too early: the fade is still over it
    WaitForScene("TestScene");
    Picture("games");
    OpenFootball();
    EXPECT_EQ(*catalogue::GameSceneModel::s_currentEpisode, "friendship");
    EXPECT_EQ(*catalogue::GameSceneModel::s_currentGameIndex, 2);
    Wait(0.6f);  // the home button comes in
    Picture("game");
  };
  play();
  Input::Now().multiTouch = true;  // as some games do
  // Shared and captured by value, so the handler has something valid to write to even if the event
  // keeps it beyond this test. It notes whether multi-touch is off again by the time the game's
  // scene goes.
  const auto wasOff = std::make_shared<bool>();
  minigame::GameEventManager::OnGameSceneDestroy->Add([wasOff] { *wasOff = !Input::Now().multiTouch; });
  Tap("corner-buttons/left");
  // Alpha 1 is the moment when the screen is fully covered; on the way out of a game the cover is
  // black, where it was white after the intro.
  WaitUntil([&] { return Overlay().colour.a == 1; });
  EXPECT_EQ(Overlay().colour, (Colour{0, 0, 0, 1}));
  WaitForScene("MainMenu");
  EXPECT_TRUE(*wasOff);

  play();
  Wait(0.7f);
  PressBack();
  PressBack();  // while the scene changes
  WaitForScene("MainMenu");
  EXPECT_FALSE(toolkit::SceneTransition::IsRunning());
  // Had the second press started a change of its own, the scene before would no longer be Game2.
  EXPECT_EQ(toolkit::SceneTransition::_instance().previouSceneName, "Game2");
}

// As developers start it: without intro and menu.
TEST_F(StartTest, TheListOfGamesStandsAlone) {
  Open("TestScene");
  OpenFootball();
  Wait(1);
  Tap("back-to-list/button");
  WaitForScene("TestScene");
  Wait(0.5f);  // the list comes to rest
  OpenFootball();
  Wait(1);
  // The end of a game leads back to the scene it was started from, just as the button did above.
  minigame::GameEventManager::TriggerFinishGame();
  WaitForScene("TestScene");
  Wait(3);  // nothing that follows a game elsewhere comes after it
  EXPECT_EQ(world.ActiveScene(), "TestScene");
}

// Nobody speaks French yet: the game is fetched all the same, and its own lines are heard.
TEST_F(StartTest, PlaysFetchedGamesInEveryLanguage) {
  Open("IntroScene");
  WaitForScene("MainMenu");
  localization::Languages::SetCurrent("French");
  localization::LocalizationHelper::UpdateSavedAppLanguageCode();
  // With no episode counted as built in, the game has to come through the download service.
  catalogue::AppDataHandler::BuiltInEpisodes->clear();
  const auto downloads = *delivery::EpisodeBundleDownloadService::Instance;
  std::string ended;
  downloads->LoadBundlePack(
      {catalogue::ItemType::Game, "friendship", 1}, {}, [&ended] { ended = "opened"; }, [&ended] { ended = "failed"; });
  // Either callback ends the wait, so a failed download shows up as "failed" in the check below
  // and not as a wait that runs out.
  WaitUntil([&] { return !ended.empty(); });
  EXPECT_EQ(ended, "opened");
  EXPECT_TRUE(catalogue::EpisodeUtils::IsGameBundleCached("friendship", 1));
  EXPECT_TRUE(catalogue::GameAudioData::IsGameAudioBundleCached("friendship", 1));
  preferences::SetText("app-language-code", "iw");  // as an older version called one: the voices are the same
  EXPECT_TRUE(catalogue::GameAudioData::IsGameAudioBundleCached("friendship", 1));
  catalogue::GameSceneModel::SetupGameSceneData("friendship", 1, false);
  EXPECT_FALSE(minigame::LocalizedVoiceManager::GetLocalizedVoice("intro"));
  downloads->AbortAllDownloadsAndUnloadAllAsync();
  // The language is shared by the whole process, so it is set back, and saved again, for the tests
  // that follow.
  localization::Languages::SetCurrent("English");
  localization::LocalizationHelper::UpdateSavedAppLanguageCode();
}

// ---- the start-up component

class Start : public InitialSettings {
 public:
  // Counts the calls and leaves out what the base class does here. The using lines below open up
  // its settings so that the tests can set them.
  void StartGame() override { ++started; }
  using InitialSettings::_forceUpdateEnabled;
  using InitialSettings::_restoreSoundVolume;
  using InitialSettings::firstNotificationInterval;
  using InitialSettings::repeatNotificationInterval;
  using InitialSettings::sceneToLoad;
  int started = 0;
};

TEST_F(StartTest, TakesIntervalsOfFourWholeNumbers) {
  using Timer = engagement::NotificationController::TimerStruct;
  const Timer usual{.days = 3};
  // Too few parts, or none, fall back to the usual three days without a word. Four parts of which
  // one is not a whole number fall back with one complaint: "x", the empty part in "1..3.4", and
  // 99999999999, which does not fit into 32 bits.
  const struct {
    const char* text;
    Timer timer;
    int complaints;
  } cases[] = {{"1.2.3.4", {1, 2, 3, 4}, 0},    {"1.2.3", usual, 0}, {"1.x.3.4", usual, 1}, {"1..3.4", usual, 1},
               {"1.2.3.99999999999", usual, 1}, {"", usual, 0}};
  for (const auto& c : cases) {
    int complaints = 0;
    // Counts only lines that equal this text, so other messages do not disturb the count; it
    // listens for one round.
    LogListener listener([&](LogLevel, const std::string& line) {
      complaints += line == "not correct entry firstNotificationInterval";
    });
    Start& start = MakeObject("start").Add<Start>();
    start.firstNotificationInterval = c.text;
    start.sceneToLoad = "templates/empty";
    start.CreateLocalNotification();
    const auto& controller = Get<engagement::NotificationController>("[Notification Controller]");
    EXPECT_EQ(controller.firstNotificationTimer, c.timer) << c.text;
    EXPECT_EQ(complaints, c.complaints) << c.text;
    // Both have to go before the next round, or the look-up by name could find the controller with
    // the timer of the case before.
    DestroyNow(Object("[Notification Controller]"));
    DestroyNow(start.Object());
  }
}

TEST_F(StartTest, BeginsInTheDevicesLanguage) {
  const std::string before = Device().languageTag;
  // The order matters: the unknown tag "xx" changes nothing, so it finds the Filipino that the
  // case before it has set.
  const std::pair<const char*, const char*> cases[] = {
      {"de", "German"}, {"sh", "Croatian"}, {"fil", "Filipino"}, {"xx", "Filipino"}};
  for (const auto& [tag, language] : cases) {
    SetDeviceLanguage(tag);
    // Adding the component is enough: the language is chosen at once, before the world takes
    // another step.
    MakeObject("start").Add<Start>();
    EXPECT_EQ(localization::Languages::Current().name, language) << tag;
  }
  SetDeviceLanguage(before);
}

// Without a figure there is nothing to wait for: it leaves at once, with the volumes that parents have chosen.
TEST_F(StartTest, RestoresTheVolumes) {
  using namespace toolkit;
  // A music volume of 0 also has to count as muted, 0.4 must not. Each case leads to a different
  // scene, so the wait cannot be met by the scene of the round before.
  const std::pair<const char*, float> cases[] = {{"empty", 0.0f}, {"hint", 0.4f}};
  for (const auto& [scene, music] : cases) {
    AppPreferences::SetFloat(AppSection::Core, AppStorageKey::MusicVolume, music);
    AppPreferences::SetFloat(AppSection::Core, AppStorageKey::SfxVolume, 0.5f);
    // The settings are filled in after Add() and still count, so they are read later than the
    // language is.
    Start& start = MakeObject("start").Add<Start>();
    start._restoreSoundVolume = true;
    start.sceneToLoad = std::string("templates/") + scene;
    WaitForScene(scene);
    EXPECT_EQ(WorldSounds().Volume(SoundKind::Music), music);
    EXPECT_EQ(WorldSounds().Volume(SoundKind::Sound), 0.5f);
    // There is one stored volume for effects, and it sets both the sounds and the interface.
    EXPECT_EQ(WorldSounds().Volume(SoundKind::Interface), 0.5f);
    EXPECT_EQ(toolkit::BackgroundMusic::IsBackgroundMusicMuted(), music == 0);
  }
}

TEST_F(StartTest, GoesOnWithoutAFadeAfterTheVersionCheck) {
  Copy({"update", "", Json::Parse(R"({"objects": [{"name": "update", "shell/UpdateAppScope": {
    "_updateAppData": {"_url": "http://127.0.0.1:1/"}}}]})")});  // nobody answers there
  Start& start = MakeObject("start").Add<Start>();
  start._forceUpdateEnabled = true;
  start.sceneToLoad = "templates/empty";
  Wait(0);
  EXPECT_EQ(start.started, 1);
  WaitUntil([&] { return world.ActiveScene() == "empty"; });
  // With the version check on, the scene changes without the transition that the other starts go
  // through.
  EXPECT_FALSE(toolkit::SceneTransition::IsRunning());
}

}  // namespace
}  // namespace shell
