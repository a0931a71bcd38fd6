// Instead of this the app uses toolkit/scene/scene_transition.h.
#pragma once

#include <string>

#include "engine/scene/world.h"

namespace toolkit::SceneInformation {
inline engine::PerRun<std::string> CrossSceneInformation;  // a word from one scene to the next
}

namespace workshop {

// For buttons that lead to another scene: "onClick": "/menu:GoToScene(ForParents)".
class SceneSwitcher : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f.Does("GoToScene", &SceneSwitcher::GoToScene); }
  void GoToScene(std::string sceneName);
};

}  // namespace workshop
