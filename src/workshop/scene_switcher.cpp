#include "workshop/scene_switcher.h"

#include "toolkit/app_services.h"

namespace workshop {

static const engine::Registered<SceneSwitcher> kSceneSwitcher("workshop/SceneSwitcher");

void SceneSwitcher::GoToScene(std::string sceneName) {
  toolkit::AppServices::Now().goToScene(std::move(sceneName), std::nullopt);
}

}  // namespace workshop
