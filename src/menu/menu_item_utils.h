// What happens once the content of an item is there: its scene opens, if it is still what the child wants.
//
// An item is named by its kind, its episode and, for games, the game's number; -1 for the others.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "catalogue/menu_item_data.h"
#include "engine/tasks.h"
#include "engine/world.h"

namespace delivery {
class BundlePack;
}

namespace menu {

class MenuItem;

// A launch as the child sees it: cards take no taps, and the corner buttons go. Both come back when it ends without a
// scene; whoever changes more for it adds how that comes back.
engine::CancelToken BeginLaunch(const std::string& itemKey);

namespace MenuItemUtils {

using namespace catalogue::MenuItemUtils;  // the questions about an item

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
