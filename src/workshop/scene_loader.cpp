/*
 * Registers both scene-loading components under the names that scenes use.
 */
#include "workshop/scene_loader.h"

namespace workshop {

static const engine::Registered<SceneLoader> kSceneLoader("workshop/SceneLoader");
static const engine::Registered<LoadScene> kLoadScene("workshop/LoadScene");

}  // namespace workshop
