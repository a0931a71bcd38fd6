// What happens once the content of an item is there: its scene opens, if it is still what the child wants.
#pragma once

#include <optional>
#include <string>

#include "catalogue/menu_item_data.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace menu {

class MenuItem;

// A launch as the child sees it: cards take no taps, and the corner buttons go. Both come back when it ends without a
// scene; whoever changes more for it adds how that comes back.
engine::CancelToken BeginLaunch(const catalogue::MenuItemData& item);

namespace MenuItemUtils {

using namespace catalogue::MenuItemUtils;  // the questions about an item

// While a scene is being loaded, cards ignore fingers.
inline engine::PerRun<bool> s_packSceneInLoading{false};
inline bool IsPackSceneLoading() { return *s_packSceneInLoading; }
inline void SetPackSceneLoadingStatus(bool isLoading) { *s_packSceneInLoading = isLoading; }

// ---- All of these go on when the scene of whoever started them is gone.

// Once a pack is loaded. It waits for the loading screen, if that was shown. Nothing opens when another item has been
// chosen since, or when nobody asked for it. From the end screen of a game it takes leave of that first.
using Shown = std::optional<engine::Completion<bool>>;
engine::Task<> ActionWhenPackLoaded(catalogue::MenuItemData item, Shown downloadCompletionSource,
                                    bool tryLaunchPackScene);
engine::Task<> ActionOnPackLoadFailed(engine::Ref<MenuItem> menuItem);  // whose card it was; may be none

}  // namespace MenuItemUtils
}  // namespace menu
