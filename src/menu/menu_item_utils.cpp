#include "menu/menu_item_utils.h"

#include "catalogue/game_scene_model.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/log.h"
#include "menu/end_screens/final_screens.h"
#include "menu/end_screens/game_scene_actions.h"
#include "menu/menu_item.h"
#include "menu/players/story_page.h"
#include "menu/players/video_page.h"
#include "menu/ui_buttons.h"
#include "toolkit/scene/constants.h"
#include "toolkit/scene/scene_transition.h"

namespace menu {

engine::CancelToken BeginLaunch(const std::string& itemKey) {
  engine::CancelToken launch = delivery::Launch::Begin(itemKey);
  *MenuItem::s_touchBlocked = true;
  launch.OnCancel({nullptr, [] {
                     *MenuItem::s_touchBlocked = false;
                     MenuItemUtils::SetPackSceneLoadingStatus(false);
                   }});
  const auto buttons = *UIButtons::Instance;
  if (!buttons || engine::World::Now().ActiveScene() == "MainMenu") return launch;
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
using namespace catalogue;
using delivery::EpisodeBundleDownloadService;

constexpr float kTransitionSeconds = 1;
constexpr float kMillisecondsOfCheering = 2500;

std::shared_ptr<delivery::BundlePack> GetLoadingPack(ItemType itemType, const std::string& episode, int gameIndex) {
  return (*EpisodeBundleDownloadService::Instance)->GetLoadingPack(itemType, episode, gameIndex);
}

// ---- opening

// The child may have chosen something else while the pack was loading.
static bool IsStillWanted(const std::string& itemKey, bool tryLaunchPackScene) {
  return tryLaunchPackScene && EpisodeBundleDownloadService::ActivePackKey() == itemKey;
}

// The loading screen is seen to its end, unless the launch ends before.
static Task<> WaitForScreen(Shown shown, std::string itemKey) {
  if (shown && EpisodeBundleDownloadService::ActivePackKey() == itemKey)
    co_await shown->OrCancelled(delivery::Launch::Token());
}

static Task<> OpenOnceShown(ItemType itemType, std::string episode, int gameIndex, Shown shown, bool tryLaunchPackScene,
                            std::string lineWhenKept) {
  (*EpisodeBundleDownloadService::Instance)->RemovePackFromLoadingList(itemType, episode, gameIndex);
  const std::string itemKey = GetItemKey(itemType, episode, gameIndex);
  co_await WaitForScreen(shown, itemKey);
  if (!IsStillWanted(itemKey, tryLaunchPackScene)) {
    Log(lineWhenKept);
    co_return;
  }
  co_await LoadPackScene(itemType, episode, gameIndex);
}

static std::string GameDownloaded(const std::string& episode, int gameIndex) {
  return "GAME " + episode + "-" + std::to_string(gameIndex) + " DOWNLOADED";
}

Task<> ActionWhenVideoPackLoaded(std::string episode, Shown downloadCompletionSource, bool tryLaunchPackScene) {
  Log("[MenuItemUtils]: ActionWhenVideoPackLoaded");
  return Detached([&] {
    return OpenOnceShown(ItemType::Video, episode, -1, downloadCompletionSource, tryLaunchPackScene,
                         "VIDEO PACK " + episode + " DOWNLOADED");
  });
}

Task<> ActionWhenStoryPackLoaded(std::string episode, Shown downloadCompletionSource, bool tryLaunchPackScene) {
  Log("[MenuItemUtils]: ActionWhenStoryPackLoaded");
  return Detached([&] {
    return OpenOnceShown(ItemType::Story, episode, -1, downloadCompletionSource, tryLaunchPackScene,
                         "STORY PACK " + episode + " DOWNLOADED");
  });
}

Task<> ActionWhenGamePackLoaded(std::string episode, int gameIndex, Shown downloadCompletionSource,
                                bool tryLaunchPackScene) {
  Log("[MenuItemUtils]: ActionWhenGamePackLoaded");
  return Detached([&] {
    return OpenOnceShown(ItemType::Game, episode, gameIndex, downloadCompletionSource, tryLaunchPackScene,
                         GameDownloaded(episode, gameIndex));
  });
}

// The end screen is glad that the child goes on playing.
static Task<> LetEndScreenReact() {
  if (!*FinalGameScreen::Instance || World::Now().ActiveScene() == "MainMenu") co_return;
  if (!FinalGameScreen::OnGameLaunch->IsEmpty()) {
    (*FinalGameScreen::OnGameLaunch)();
    co_await Milliseconds(kMillisecondsOfCheering);
  }
  if (const auto screen = *FinalGameScreen::Instance) co_await screen->FadeBackCompletely().OrCancelled();
}

static Task<> OpenRecommended(std::string episode, int gameIndex, Shown shown, bool tryLaunchPackScene) {
  const Ref<EpisodeBundleDownloadService> downloads = *EpisodeBundleDownloadService::Instance;
  downloads->RemovePackFromLoadingList(ItemType::Game, episode, gameIndex);
  const std::string itemKey = GamesData::GetItemKey(episode, gameIndex);
  co_await WaitForScreen(shown, itemKey);
  if (!IsStillWanted(itemKey, tryLaunchPackScene)) {
    Log(GameDownloaded(episode, gameIndex));
    co_return;
  }
  const CancelToken launch = BeginLaunch(itemKey);
  *s_packSceneInLoading = true;
  if (!shown) co_await LetEndScreenReact().With(launch);  // meanwhile the child may go home
  co_await downloads->UnloadAllBundlesAsyncExceptActive();
  downloads->LoadGamePack(
      episode, gameIndex, {}, {nullptr, [=] { ActionWhenGamePackLoaded(episode, gameIndex, {}, true); }},
      {nullptr, [] { ActionOnPackLoadFailed({}); }}, true);
}

Task<> ActionWhenGamePackLoadedFromReccomendedPanel(std::string episode, int gameIndex, Shown downloadCompletionSource,
                                                    bool tryLaunchPackScene) {
  Log("[MenuItemUtils]: ActionWhenGamePackLoaded from reccomended panel");
  return Detached([&] { return OpenRecommended(episode, gameIndex, downloadCompletionSource, tryLaunchPackScene); });
}

static Task<> OpenScene(ItemType itemType, std::string episode, int gameIndex) {
  Log("[MenuItemUtils]: LOADING PACK SCENE");
  BeginLaunch(GetItemKey(itemType, episode, gameIndex));
  CancelSource launch = delivery::Launch::Depart();
  *s_packSceneInLoading = true;
  // A game that is played once more stays in the row from which it was opened.
  if (const Ref<MenuItem> pressed = *MenuItem::LastClickedItem)
    *AppDataHandler::s_currentItemCategory = pressed->GetItemCategory();

  std::string scene;
  switch (itemType) {
    case ItemType::Video:
      scene = "VideoPlayer";
      VideoPageUIController::SetupScene(episode, VideosData::GetVideoHeaders(episode));
      break;
    case ItemType::Story:
      scene = "StoryPlayer";
      StoryPageUIController::SetupScene(episode, StoriesData::GetStoryHeaders(episode));
      break;
    case ItemType::Game:
      scene = toolkit::Constants::GetGameScene(gameIndex);
      co_await (*EpisodeBundleDownloadService::Instance)->UnloadAllBundlesAsyncExceptActive();
      GameSceneModel::SetupGameSceneData(episode, gameIndex, World::Now().ActiveScene() == "StoryPlayer");
      SetupGameSceneActions();
      break;
  }
  if (scene.empty()) co_return launch.Cancel();
  co_await toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(scene, kTransitionSeconds, Colour{0, 0, 0, 1});
  Log("[MenuItemUtils]: LOADING PACK SCENE ENDED");
  *s_packSceneInLoading = false;
  if (World::Now().ActiveScene() != scene) launch.Cancel();  // it could not be loaded: we are still here
}

Task<> LoadPackScene(ItemType itemType, std::string episode, int gameIndex) {
  return Detached([&] { return OpenScene(itemType, episode, gameIndex); });
}

void SetupGameSceneActions() { GameSceneActions::SetupGameSceneEvents(); }

Task<> ActionOnPackLoadFailed(Ref<MenuItem> menuItem) {
  Log("[MenuItemUtils]: PACK LOAD FAILED");
  if (menuItem) menuItem->DefineMenuItemState(true);
  return (*EpisodeBundleDownloadService::Instance)->AbortAllDownloadsAndUnloadExceptLoadedActiveAsync();
}

}  // namespace menu::MenuItemUtils
