/*
 * Passes a scene name on to the goToScene service of the app, with no second argument given.
 */
#include "toolkit/scene_switcher.h"

#include "toolkit/app_services.h"

namespace toolkit {

static const engine::Registered<SceneSwitcher> kSceneSwitcher("toolkit/SceneSwitcher");

void SceneSwitcher::GoToScene(std::string sceneName) {
  AppServices::Now().goToScene(std::move(sceneName), std::nullopt);
}

}  // namespace toolkit
