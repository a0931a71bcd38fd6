#include "menu/menu_item_utils.h"

#include "catalogue/game_scene_model.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/base/log.h"
#include "menu/end_screens/final_screens.h"
#include "menu/end_screens/game_scene_actions.h"
#include "menu/menu_item.h"
#include "menu/players/story_page.h"
#include "menu/players/video_page.h"
#include "menu/ui_buttons.h"
#include "toolkit/scene/constants.h"
#include "toolkit/scene/scene_transition.h"

namespace menu {

engine::CancelToken BeginLaunch(const catalogue::MenuItemData& item) {
  engine::CancelToken launch = delivery::Launch::Begin(MenuItemUtils::GetItemKey(item));
  *MenuItem::s_touchBlocked = true;
  launch.OnCancel({nullptr, [] {
                     *MenuItem::s_touchBlocked = false;
                     MenuItemUtils::SetPackSceneLoadingStatus(false);
                   }});
  const auto buttons = *UIButtons::Instance;
  if (!buttons || engine::World::Now().ActiveScene() == toolkit::Constants::s_mainMenu) return launch;
  const auto [left, right] = buttons->AreShown();
  buttons->HideButtons();
  launch.OnCancel({buttons.Get(), [=] {
                     if (left) buttons->ShowLeftButton();
                     if (right) buttons->ShowRightButton();
                   }});
  return launch;
}

}  // namespace menu

namespace menu::MenuItemUtils {

using namespace engine;
using namespace toolkit::Constants;
using namespace catalogue;
using delivery::EpisodeBundleDownloadService;

constexpr float kTransitionSeconds = 1;
constexpr float kMillisecondsOfCheering = 2500;

// ---- opening

static Task<> LoadPackScene(MenuItemData item) {
  Log("[MenuItemUtils]: LOADING PACK SCENE");
  CancelToken failure = BeginLaunch(item);
  CancelSource launch = delivery::Launch::Depart();
  *s_packSceneInLoading = true;
  // What is open now stays open when the other one can't be loaded, and goes on telling what it is.
  failure.OnCancel(
      {nullptr, [row = *AppDataHandler::s_currentItemCategory, episode = *GameSceneModel::s_currentEpisode,
                 game = *GameSceneModel::s_currentGameIndex, isStoryGame = *GameSceneModel::s_isStoryGame] {
         *AppDataHandler::s_currentItemCategory = row;
         GameSceneModel::SetupGameSceneData(episode, game, isStoryGame);
       }});
  // What has no card, such as a game that is played once more, stays in the row of what was open before.
  if (item.IsRecommended || !item.Category.empty()) *AppDataHandler::s_currentItemCategory = item.Category;

  std::string scene;
  switch (item.ItemType) {
    case ItemType::Video:
      scene = s_videoPlayerScene;
      VideoPageUIController::SetupScene(item.Episode, VideosData::GetVideoHeaders(item.Episode));
      break;
    case ItemType::Story:
      scene = s_storyPlayerScene;
      StoryPageUIController::SetupScene(item.Episode, StoriesData::GetStoryHeaders(item.Episode));
      break;
    case ItemType::Game:
      co_await (*EpisodeBundleDownloadService::Instance)->UnloadAllBundlesAsyncExceptActive();
      GameSceneModel::SetupGameSceneData(item.Episode, item.GameIndex,
                                         World::Now().ActiveScene() == s_storyPlayerScene);
      GameSceneActions::SetupGameSceneEvents();
      // By its path: the game before may have the same name, and would come again in place of one that is missing.
      scene = FindScene(GetGameScene(item.GameIndex));
      break;
  }
  if (scene.empty()) co_return launch.Cancel();
  const bool isOpen = co_await toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(
      scene, kTransitionSeconds, Colour{0, 0, 0, 1});
  Log("[MenuItemUtils]: LOADING PACK SCENE ENDED");
  *s_packSceneInLoading = false;
  if (!isOpen) launch.Cancel();  // we are still here
}

// Once the loading screen, if there is one, has been seen to its end or the launch has ended. The child may have chosen
// something else meanwhile.
static Task<bool> IsWantedOnceShown(MenuItemData item, Shown shown, bool tryLaunchPackScene) {
  (*EpisodeBundleDownloadService::Instance)->RemovePackFromLoadingList(item);
  const auto isChosen = [key = GetItemKey(item)] { return EpisodeBundleDownloadService::ActivePackKey() == key; };
  if (shown && isChosen()) co_await shown->OrCancelled(delivery::Launch::Token());
  if (tryLaunchPackScene && isChosen()) co_return true;
  constexpr const char* kPacks[] = {"VIDEO PACK ", "STORY PACK ", "GAME "};
  Log(kPacks[static_cast<int>(item.ItemType)] + item.Episode +
      (item.ItemType == ItemType::Game ? "-" + std::to_string(item.GameIndex) : "") + " DOWNLOADED");
  co_return false;
}

static Task<> OpenOnceShown(MenuItemData item, Shown shown, bool tryLaunchPackScene) {
  constexpr const char* kKinds[] = {"Video", "Story", "Game"};
  Log(std::string("[MenuItemUtils]: ActionWhen") + kKinds[static_cast<int>(item.ItemType)] + "PackLoaded");
  if (co_await IsWantedOnceShown(item, shown, tryLaunchPackScene)) co_await LoadPackScene(item);
}

// The end screen is glad that the child goes on playing.
static Task<> LetEndScreenReact() {
  if (!*FinalGameScreen::Instance || World::Now().ActiveScene() == s_mainMenu) co_return;
  if (!FinalGameScreen::OnGameLaunch->IsEmpty()) {
    (*FinalGameScreen::OnGameLaunch)();
    co_await Milliseconds(kMillisecondsOfCheering);
  }
  if (const auto screen = *FinalGameScreen::Instance) co_await screen->FadeBackCompletely().OrCancelled();
}

static Task<> ActionWhenGamePackLoadedFromReccomendedPanel(MenuItemData item, Shown shown, bool tryLaunchPackScene) {
  Log("[MenuItemUtils]: ActionWhenGamePackLoaded from reccomended panel");
  if (!co_await IsWantedOnceShown(item, shown, tryLaunchPackScene)) co_return;
  const CancelToken launch = BeginLaunch(item);
  *s_packSceneInLoading = true;
  if (!shown) co_await LetEndScreenReact().With(launch);  // meanwhile the child may go home
  const Ref<EpisodeBundleDownloadService> downloads = *EpisodeBundleDownloadService::Instance;
  co_await downloads->UnloadAllBundlesAsyncExceptActive();
  downloads->LoadGamePack(item.Episode, item.GameIndex, {},
                          {nullptr, [=] { Detached([&] { return OpenOnceShown(item, {}, true); }); }},
                          {nullptr, [] { ActionOnPackLoadFailed({}); }}, true);
}

Task<> ActionWhenPackLoaded(MenuItemData item, Shown downloadCompletionSource, bool tryLaunchPackScene) {
  const bool leavesEndScreen = item.IsRecommended && item.ItemType == ItemType::Game;
  const auto open = leavesEndScreen ? ActionWhenGamePackLoadedFromReccomendedPanel : OpenOnceShown;
  return Detached([&] { return open(item, downloadCompletionSource, tryLaunchPackScene); });
}

Task<> ActionOnPackLoadFailed(Ref<MenuItem> menuItem) {
  Log("[MenuItemUtils]: PACK LOAD FAILED");
  if (menuItem) menuItem->DefineMenuItemState(true);
  return (*EpisodeBundleDownloadService::Instance)->AbortAllDownloadsAndUnloadExceptLoadedActiveAsync();
}

}  // namespace menu::MenuItemUtils
