#include "menu/end_screens/game_scene_actions.h"

#include "catalogue/app_data_handler.h"
#include "catalogue/game_scene_model.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/analytics_setup.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "menu/end_screens/final_screens.h"
#include "menu/end_screens/skip_pop_up.h"
#include "menu/menu_item.h"
#include "menu/players/story_page.h"
#include "menu/thematic_content.h"
#include "menu/ui_buttons.h"
#include "minigame/game_audio_manager.h"
#include "minigame/game_event_manager.h"
#include "minigame/multi_touch_manager.h"
#include "toolkit/scene/constants.h"
#include "toolkit/scene/scene_transition.h"
#include "toolkit/sound/background_music.h"

namespace menu::GameSceneActions {

using namespace engine;
using namespace catalogue;
using namespace GameSceneModel;
using engagement::AnalyticsSetup;
using toolkit::SceneTransition;

constexpr Colour kBlackFade{0, 0, 0, 1};
constexpr float kPauseAfterGame = 500, kPauseBeforeReplay = 1000;  // milliseconds
constexpr float kEndScreenSeconds = 0.5f;

static PerRun<bool> s_isLeaving{false};    // the game may end while the screen turns dark
static PerRun<bool> s_hasToldLeft{false};  // once a visit, however often the child tries

// The main menu, or the list of all games while there is none.
static std::string HomeScene() {
  const std::string menu = toolkit::Constants::s_mainMenu;
  return HasContent(FindScene(menu) + ".json") ? menu : "TestScene";
}

static void GoHome() { SceneTransition::_instance().LoadSceneAsyncWithTransition(HomeScene(), 1, kBlackFade); }
static void ReturnToStory() {
  const MenuItemData story{ItemType::Story, *StoryPageDataProcessor::s_currentEpisode};
  BeginLaunch(story).OnCancel({nullptr, [] { *s_isLeaving = false; }});
  *s_isLeaving = true;
  MenuItem::LoadStoryPack(story.Episode);
}

static void HideCornerButtons() {
  if (const auto buttons = *UIButtons::Instance) buttons->HideButtons();
}

// ---- what games tell

static void SetupCornerButtons() {
  const auto buttons = *UIButtons::Instance;
  if (!buttons) return;
  buttons->HideButtons(0);
  buttons->SetLeftButtonAsHomeIcon();
  if (*s_isStoryGame) {
    buttons->SetRightButtonAsSkipIcon();
    buttons->SetupButtons({nullptr, &OnHomeButtonPressed}, {nullptr, &OnSkipButtonPressed});
    buttons->ShowRightButton();
  } else {
    buttons->SetRightButtonAsReplayIcon();  // comes with the end screen
    buttons->SetupButtons({nullptr, &OnHomeButtonPressed}, {nullptr, &OnRepeatButtonPressed});
  }
  buttons->ShowLeftButton();
}

static void OnGameStart() {
  Log("[GameSceneController] GAME STARTED");
  SetupCornerButtons();
  ResetGameCompletionStatus();
  *s_isLeaving = *s_hasToldLeft = false;
  if (const auto season = Season())  // also while the menu isn't dressed for it
    toolkit::BackgroundMusic::PlayGameBackgroundMusic(season->GameBackgroundMusic);
  else toolkit::BackgroundMusic::PlayGameBackgroundMusic();
  AnalyticsSetup::SendEventGameStarted(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                       *s_isStoryGame);
}

static Task<> ShowFinalScreen(Ref<FinalGameScreen> screen) {
  co_await Milliseconds(kPauseAfterGame);
  MenuItem::BlockTouchOnMenuItems(false);
  screen->Show(kEndScreenSeconds);
  co_await Milliseconds(kPauseBeforeReplay);
  if (const auto buttons = *UIButtons::Instance; buttons && !*s_isLeaving) buttons->ShowRightButton(kEndScreenSeconds);
}

static void StartFinalScreen() {
  Log("SHOW FINAL SCREEN");
  const auto made = *FinalGameScreen::Instance;
  const auto screen = made ? made : FinalScreenManager::InstantiateFinalGameScreen();
  const Running running(screen);  // what follows belongs to it, and ends with its scene
  ShowFinalScreen(screen);
}

static void OnGameFinished() {
  Log("[GameSceneController] GAME COMPLETED");
  RegisterGameCompleted();
  if (const auto skip = *SkipPopUp::Instance) skip->GiveUp();
  if (*s_isStoryGame) {
    if (!*s_isLeaving) ReturnToStory();
  } else {
    GamesData::SaveAsJustCompleted(*s_currentEpisode, *s_currentGameIndex);
    StartFinalScreen();
  }
  AnalyticsSetup::SendEventGameCompleted(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                         *s_isStoryGame);
}

static void OnApplicationStop() {
  Log("[GameSceneController] GAME STOPPED");
  if (*s_isGameCompleted) return;
  AnalyticsSetup::SendEventGameFailed(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                      *s_isStoryGame);
}

static void OnGameSceneDestroyed() {
  Log("[GameSceneController] GAME SCENE DESTROYED");
  minigame::StopAllSounds();
  minigame::StopAllVoiceOver();
  minigame::MultiTouchManager::EnableMultiTouches(false);
}

void SetupGameSceneEvents() {
  static PerRun<bool> s_isGameEventsSet{false};
  if (std::exchange(*s_isGameEventsSet, true)) return;
  using namespace minigame::GameEventManager;
  OnStartGame->Add({nullptr, &OnGameStart});
  OnFinishGame->Add({nullptr, &OnGameFinished});
  OnApplicationQuit->Add({nullptr, &OnApplicationStop});
  OnGameSceneDestroy->Add({nullptr, &OnGameSceneDestroyed});
}

// ---- what the child wants

static void OnGameLeft(bool isSkipped) {
  Log("[GameSceneController] GAME LEFT");
  if (std::exchange(*s_hasToldLeft, true) || *s_isGameCompleted) return;
  AnalyticsSetup::SendEventGameLeft(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                    *s_isStoryGame, isSkipped);
}

void OnHomeButtonPressed() {
  OnGameLeft(false);
  // First: what was put away for a launch comes back when it ends.
  if (const auto downloads = *delivery::EpisodeBundleDownloadService::Instance) downloads->DisableSceneLaunch();
  *s_isLeaving = true;
  HideCornerButtons();
  GoHome();
}

void OnSkipButtonPressed() {
  const auto skip = *SkipPopUp::Instance;
  if (!skip) return;
  skip->ShowPopup({nullptr,
                   [] {
                     OnGameLeft(true);
                     ReturnToStory();
                   }},
                  {});
}

void OnRepeatButtonPressed() {
  const MenuItemData game{ItemType::Game, *s_currentEpisode, *s_currentGameIndex};
  CancelToken launch = BeginLaunch(game);
  if (const auto screen = *FinalGameScreen::Instance) {
    screen->Hide(kEndScreenSeconds);
    launch.OnCancel({screen.Get(), [=] { screen->Show(kEndScreenSeconds); }});
  }
  MenuItem::ReloadGamePack(game);
}

}  // namespace menu::GameSceneActions
