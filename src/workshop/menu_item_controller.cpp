#include "workshop/menu_item_controller.h"

#include "engine/base/words.h"
#include "engine/scene/world.h"
#include "toolkit/scene/scene_transition.h"
#include "workshop/asset_bundle_manager.h"

namespace workshop {
namespace {

const engine::Registered<MenuItemController> kMenuItemController("workshop/MenuItemController");

constexpr engine::Colour kBlack{0, 0, 0, 1};
constexpr float kFillSeconds = 5;  // for the whole bar

engine::PerRun<std::vector<std::string>> g_scenes;  // of the pack that was loaded last

void GoTo(std::string scene) {
  toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(std::move(scene), 1, kBlack);
}

}  // namespace

void MenuItemController::Fields(engine::FieldList& f) {
  f("nameOfDownloadingScene", nameOfDownloadingScene)("progresBarTemplate", progresBarTemplate);
  f.Does("DownloadContent", &MenuItemController::DownloadContent).Does("LoadScene", &MenuItemController::LoadScene);
}

void MenuItemController::OnStart() {
  progresBar_ = Copy(*progresBarTemplate, Object());
  const auto parent = Object().Parent();
  progresBar_->SetScale(parent && parent->name == "IconsMiniGames" ? 0.5f : 1);
  progresBar_->GetOrAdd<engine::CanvasGroup>().alpha = 0;
}

void MenuItemController::DownloadContent() {
  nameOfDownloadingScene = engine::LowerCase(nameOfDownloadingScene);
  const engine::Callback<float> progress(this, &MenuItemController::ShowProgress);
  const engine::Callback<std::vector<std::string>, bool> loaded(this, &MenuItemController::Open);
  AssetBundleManager::Instance()->DownloadBundle(nameOfDownloadingScene,
                                                 {.progress = progress, .loaded = loaded, .failed = [] {}});
}

void MenuItemController::ShowProgress(float part) {
  progresBar_->Get<engine::CanvasGroup>()->alpha = 1;
  Progress()->fill.amount = part;
}

engine::Task<> MenuItemController::Open(std::vector<std::string> scenes, bool wasCached) {
  *g_scenes = scenes;
  if (progresBar_ && !wasCached) {
    const float seconds = (1 - Progress()->fill.amount) * kFillSeconds;
    FillTo(Progress(), 1, seconds);
    co_await engine::Seconds(seconds);
  }
  if (!scenes.empty()) GoTo(scenes.front());
}

void MenuItemController::LoadScene(std::string nameOfScene) {
  for (const auto& scene : *g_scenes)
    if (engine::LowerCase(scene).find(engine::LowerCase(nameOfScene)) != std::string::npos) return GoTo(scene);
}

}  // namespace workshop
