// Small things for scenes.
#pragma once

#include <string>

#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace toolkit {

// Its object stays when the scene changes.
class DontDestroySceneObject : public engine::Component {
 public:
  void OnStart() override { Survive(Object()); }
};

namespace TemplateLoader {
// A new object from a template, such as "templates/LanguageOffer"; without a parent at the root of the scene. One that
// is missing or broken ends the task with its error.
engine::Task<> InstantiateTemplateAsync(std::string asset, engine::Ref<engine::SceneObject> parent = nullptr);
}  // namespace TemplateLoader

}  // namespace toolkit
