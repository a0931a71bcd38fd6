#pragma once

#include "engine/screen/controls.h"
#include "parents/downloads_content.h"
#include "parents/page_filler.h"

namespace parents {

// Shows the saved episodes. The first tap on one offers a bin for two seconds, the second one deletes it.
class DownloadsFiller : public PageFiller {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override {}  // the page is read once, when it is shown for the first time
  void OnStart() override;
  void OnDeleteAll();

 protected:
  IParentalContent& Content() override { return DownloadsContent::Shared(); }
  void Init() override;

 private:
  engine::Task<> OnIconTap(engine::Ref<engine::SceneObject> icon);
  void Delete(engine::Ref<engine::SceneObject> icon);

  engine::Ref<engine::Label> _heading, _paragraph;
  engine::Ref<engine::SceneObject> _deleteButton, _itemContainer;
  engine::Ref<engine::SceneObject> _icon;  // the template: the first one in the container
};

class DownloadsController : public PageSetup {};

}  // namespace parents
