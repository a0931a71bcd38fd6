/*
 * Copies a template under the given parent; the task has no wait in it, so the work is done in one
 * go.
 */
#include "toolkit/scene/scene_helpers.h"

#include "engine/scene/scene_file.h"

namespace toolkit {

using namespace engine;

static const Registered<DontDestroySceneObject> kDontDestroySceneObject("toolkit/DontDestroySceneObject");

Task<> TemplateLoader::InstantiateTemplateAsync(std::string asset, Ref<SceneObject> parent) {
  Copy(*LoadAsset<Template>(asset), parent);
  co_return;
}

}  // namespace toolkit
