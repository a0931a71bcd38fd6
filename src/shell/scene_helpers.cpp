#include "shell/scene_helpers.h"

#include "engine/scene_file.h"

namespace shell {

using namespace engine;

static const Registered<DontDestroySceneObject> kDontDestroySceneObject("shell/DontDestroySceneObject");

Task<> TemplateLoader::InstantiateTemplateAsync(std::string asset, Ref<SceneObject> parent) {
  Copy(*LoadAsset<Template>(asset), parent);
  co_return;
}

}  // namespace shell
