/*
 * Passes the name of the next scene to the shared transition instead of asking the world to load
 * it directly.
 */
#include "workshop/scene_switcher.h"

#include "toolkit/scene/scene_transition.h"

namespace workshop {

static const engine::Registered<SceneSwitcher> kSceneSwitcher("workshop/SceneSwitcher");

void SceneSwitcher::GoToScene(std::string sceneName) {
  toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(std::move(sceneName), 1);
}

}  // namespace workshop
