// Instead of this the app uses menu/menu_item.h.
#pragma once

#include <string>

#include "engine/scene/scene_file.h"
#include "engine/scene/tasks.h"
#include "engine/screen/canvas_items.h"

namespace workshop {

// An item that downloads its scene, shows how far it is on a progress bar, and then opens it.
class MenuItemController : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void DownloadContent();
  void LoadScene(std::string nameOfScene);  // of the pack that was loaded last

  // What a download tells.
  void ShowProgress(float part);
  engine::Task<> Open(std::vector<std::string> scenes, bool wasCached);

  std::string nameOfDownloadingScene;
  std::shared_ptr<const engine::Template> progresBarTemplate;  // its child "progress" is an image that fills

 private:
  engine::Ref<engine::Image> Progress() const { return progresBar_->Child("progress")->Get<engine::Image>(); }
  engine::Ref<engine::SceneObject> progresBar_;
};

}  // namespace workshop
