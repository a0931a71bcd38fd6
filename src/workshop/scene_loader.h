// For buttons of a scene: another scene, or this one once more, at once and without a fade.
//
//   "onClick": "/loader:LoadScene(Game2)",   "onClick": "/loader:Restart"
//
// Instead of these the app uses toolkit/scene/scene_transition.h.
#pragma once

#include <string>

#include "engine/scene/world.h"

namespace workshop {

class SceneLoader : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override {
    f.Does("LoadScene", &SceneLoader::LoadScene).Does("Restart", &SceneLoader::Restart);
  }
  void LoadScene(std::string sceneName) { engine::World::Now().LoadScene(std::move(sceneName)); }
  void Restart() { LoadScene(engine::World::Now().ActiveScene()); }
};

// The same under the names that some scenes know.
class LoadScene : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f.Does("Load", &LoadScene::Load).Does("Restart", &LoadScene::Restart); }
  void Load(std::string sceneName) { engine::World::Now().LoadScene(std::move(sceneName)); }
  void Restart() { Load(engine::World::Now().ActiveScene()); }
};

}  // namespace workshop
