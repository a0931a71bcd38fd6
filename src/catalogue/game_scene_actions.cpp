/*
 * Reacts to a game's life: its start, finish, stop and end of scene, and the home, skip and repeat
 * buttons. SetupGameSceneEvents hooks the first group to the game events; the buttons are tied to
 * their handlers when a game starts. What is being played is read from GameSceneModel, which must
 * be filled before the scene loads. Its completion flag links the handlers: once a game is
 * finished, leaving or stopping it is no longer reported. Story games lead back to their story,
 * others to the menu.
 */
#include "catalogue/game_scene_actions.h"

#include "catalogue/app_data_handler.h"
#include "catalogue/game_scene_model.h"
#include "catalogue/games_data.h"
#include "catalogue/menu_item.h"
#include "catalogue/page_ui_controllers.h"
#include "catalogue/skip_pop_up.h"
#include "catalogue/thematic_content.h"
#include "catalogue/ui_buttons.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/analytics_setup.h"
#include "engine/content.h"
#include "engine/log.h"
#include "minigame/background_music.h"
#include "minigame/game_audio_manager.h"
#include "minigame/game_event_manager.h"
#include "minigame/multi_touch_manager.h"
#include "shell/constants.h"
#include "shell/scene_transition.h"

namespace catalogue::GameSceneActions {

using namespace engine;
using namespace GameSceneModel;
using engagement::AnalyticsSetup;
using shell::SceneTransition;

constexpr Colour kBlackFade{0, 0, 0, 1};
constexpr float kPauseAfterGame = 0.5f;  // seconds

// The main menu, or the list of all games while there is none.
static std::string HomeScene() {
  // The menu is chosen only if its scene file is in the content; otherwise "TestScene" is loaded.
  const std::string menu = shell::Constants::s_mainMenu;
  return HasContent(FindScene(menu) + ".json") ? menu : "TestScene";
}

static void GoHome() { SceneTransition::_instance().LoadSceneAsyncWithTransition(HomeScene(), 1, kBlackFade); }
// The episode comes from the story page's own record, not from GameSceneModel.
static void ReturnToStory() { MenuItem::LoadStoryPack(*StoryPageDataProcessor::s_currentEpisode); }

static void HideCornerButtons() {
  if (const auto buttons = *UIButtons::Instance) buttons->HideButtons();
}

// ---- what games tell

static void SetupCornerButtons() {
  const auto buttons = *UIButtons::Instance;
  if (!buttons) return;
  // Hidden first, because a game outside a story shows only the left button again.
  buttons->HideButtons(0);
  buttons->SetLeftButtonAsHomeIcon();
  if (*s_isStoryGame) {
    buttons->SetRightButtonAsSkipIcon();
    buttons->SetupButtons({nullptr, &OnHomeButtonPressed}, {nullptr, &OnSkipButtonPressed});
    buttons->ShowRightButton();
  } else {
    buttons->SetupButtons({nullptr, &OnHomeButtonPressed}, {});
  }
  buttons->ShowLeftButton();
}

static void OnGameStart() {
  Log("[GameSceneController] GAME STARTED");
  SetupCornerButtons();
  // Without this the flag of the last game would stay set, and leaving or stopping this one would
  // send no event.
  ResetGameCompletionStatus();
  // A season brings its own music; with none, the default plays.
  if (const auto season = Season())  // also while the menu isn't dressed for it
    minigame::BackgroundMusic::PlayGameBackgroundMusic(season->GameBackgroundMusic);
  else
    minigame::BackgroundMusic::PlayGameBackgroundMusic();
  AnalyticsSetup::SendEventGameStarted(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                       *s_isStoryGame);
}

// Runs detached, so OnGameFinished goes on to send its event during the half second of pause.
static Task<> LeaveFinishedGame() {
  co_await Seconds(kPauseAfterGame);
  if (!SceneTransition::IsRunning()) GoHome();  // the child may have been quicker
}

static void OnGameFinished() {
  Log("[GameSceneController] GAME COMPLETED");
  // Set before anything else, so that a stop or a press of home from here on isn't reported as a
  // failed or abandoned game.
  RegisterGameCompleted();
  // An open skip question must go: confirming it would return to the story a second time.
  if (const auto skip = *SkipPopUp::Instance) skip->HidePopup();
  if (*s_isStoryGame) {
    HideCornerButtons();
    ReturnToStory();
  } else {
    // Only a game opened outside a story is saved as just completed here; a story game goes
    // straight back to its story.
    GamesData::SaveAsJustCompleted(*s_currentEpisode, *s_currentGameIndex);
    Detached(&LeaveFinishedGame);
  }
  AnalyticsSetup::SendEventGameCompleted(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                         *s_isStoryGame);
}

static void OnApplicationStop() {
  Log("[GameSceneController] GAME STOPPED");
  // A quit after the finish is no failure, so nothing is sent.
  if (*s_isGameCompleted) return;
  AnalyticsSetup::SendEventGameFailed(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                      *s_isStoryGame);
}

static void OnGameSceneDestroyed() {
  Log("[GameSceneController] GAME SCENE DESTROYED");
  // Sounds and touch settings are shared beyond the scene, so they are put back here, however the
  // game ended.
  minigame::StopAllSounds();
  minigame::StopAllVoiceOver();
  minigame::MultiTouchManager::EnableMultiTouches(false);
}

void SetupGameSceneEvents() {
  static PerRun<bool> s_isGameEventsSet{false};
  // exchange returns the old value, so the first call in a run goes on and later ones return.
  // Handlers added twice would send each event twice.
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
  HideCornerButtons();
  // The buttons are hidden in any case, but a finished game has already sent its own event.
  if (*s_isGameCompleted) return;
  AnalyticsSetup::SendEventGameLeft(*s_currentEpisode, *s_currentGameIndex, *AppDataHandler::s_currentItemCategory,
                                    *s_isStoryGame, isSkipped);
}

void OnHomeButtonPressed() {
  OnGameLeft(false);
  // Keeps the download service from launching a scene while the way leads home.
  if (const auto downloads = *delivery::EpisodeBundleDownloadService::Instance) downloads->DisableSceneLaunch();
  GoHome();
}

void OnSkipButtonPressed() {
  const auto skip = *SkipPopUp::Instance;
  if (!skip) return;
  // The game counts as left only when the child confirms; the second, empty callback means that
  // declining does nothing more here.
  skip->ShowPopup({nullptr, [] {
                     OnGameLeft(true);
                     ReturnToStory();
                   }}, {});
}

// Touches on menu items are blocked before the reload starts. No event for leaving is sent, as
// this path doesn't go through OnGameLeft.
void OnRepeatButtonPressed() {
  MenuItem::BlockTouchOnMenuItems(true);
  HideCornerButtons();
  MenuItem::ReloadGamePack(*s_currentEpisode, *s_currentGameIndex);
}

}  // namespace catalogue::GameSceneActions
