// What there is to know about one item of the catalogue, whatever its kind, and what happens once its content is there:
// its scene opens, if it is still what the child wants.
//
// An item is named by its kind, its episode and, for games, the game's number; -1 for the others.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "catalogue/item_type.h"
#include "engine/tasks.h"
#include "engine/world.h"

namespace delivery {
class BundlePack;
}

namespace menu {

class MenuItem;

struct MenuItemData {
  catalogue::ItemType ItemType = catalogue::ItemType::Video;
  std::string Episode;
  int GameIndex = -1;
  std::string Category;        // the key of its row; empty for a recommendation
  bool IsRecommended = false;
};

namespace MenuItemUtils {

std::string GetItemKey(catalogue::ItemType itemType, const std::string& episode, int gameIndex);  // empty for an unknown kind
std::string GetItemKey(const MenuItemData& item);
bool IsCompleted(const MenuItemData& item);
bool IsJustCompleted(const MenuItemData& item);  // true once
bool IsNewContent(const MenuItemData& item);

bool IsBuiltIn(catalogue::ItemType itemType, const std::string& episode, int gameIndex);
bool IsDownloaded(catalogue::ItemType itemType, const std::string& episode, int gameIndex);
bool IsOnDevice(catalogue::ItemType itemType, const std::string& episode, int gameIndex);  // one of the two
std::shared_ptr<delivery::BundlePack> GetLoadingPack(catalogue::ItemType itemType, const std::string& episode, int gameIndex);

// While a scene is being loaded, cards ignore fingers.
inline engine::PerRun<bool> s_packSceneInLoading{false};
inline bool IsPackSceneLoading() { return *s_packSceneInLoading; }
inline void SetPackSceneLoadingStatus(bool isLoading) { *s_packSceneInLoading = isLoading; }

// ---- All of these go on when the scene of whoever started them is gone.

// Once a pack is loaded. They wait for the loading screen, if it was shown. Nothing opens when another item has been
// chosen since, or when nobody asked for it.
using Shown = std::optional<engine::Completion<bool>>;
engine::Task<> ActionWhenVideoPackLoaded(std::string episode, Shown downloadCompletionSource, bool tryLaunchPackScene);
engine::Task<> ActionWhenStoryPackLoaded(std::string episode, Shown downloadCompletionSource, bool tryLaunchPackScene);
engine::Task<> ActionWhenGamePackLoaded(std::string episode, int gameIndex, Shown downloadCompletionSource,
                                        bool tryLaunchPackScene);
engine::Task<> ActionWhenGamePackLoadedFromReccomendedPanel(std::string episode, int gameIndex,
                                                            Shown downloadCompletionSource, bool tryLaunchPackScene);
engine::Task<> ActionOnPackLoadFailed(engine::Ref<MenuItem> menuItem);  // whose card it was; may be none

engine::Task<> LoadPackScene(catalogue::ItemType itemType, std::string episode, int gameIndex);
void SetupGameSceneActions();

}  // namespace MenuItemUtils
}  // namespace menu
