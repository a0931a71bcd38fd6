#include "workshop/custom_intro_scene.h"

#include "app/delivery/content_server.h"
#include "app/whole_app.h"
#include "toolkit/scene/scene_transition.h"

namespace workshop {
namespace {

using namespace engine;

class CustomIntro : public WholeApp {};

// An asset that can't be read, and one with all its fields: but no server is named here.
TEST_F(CustomIntro, LeavesWithoutTheProductsOwnBundle) {
  TemporaryFolder folder;
  for (const char* asset :
       {"<html>", R"({"unknown": 1})", R"({"productName": "p", "scenesAsSeperateBundles": false})"}) {
    SCOPED_TRACE(asset);
    ReplaceFile(folder / "asset", ZipOf({{"settings/BundlesController.json", asset}}));
    const PackRef pack = OpenPack("asset", folder / "asset");
    MountPack(pack);
    Open("templates/hint");
    Copy({"start", "", Json::Parse(R"({"objects": [{"name": "start", "Canvas": {}, "workshop/CustomIntroScene": {
      "canvasObject": ".", "progresBarTemplate": "templates/ProgressBar", "sceneToLoad": "templates/empty"}}]})")});
    WaitUntil([this] { return world.ActiveScene() == "empty" && !toolkit::SceneTransition::IsRunning(); });
    UnmountPack(pack);
  }
}

}  // namespace
}  // namespace workshop
