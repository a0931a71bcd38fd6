// The scene "ShelfScene": one of the maker's other apps in front, and below it those that are not installed yet. The
// first of them that is opened in a visit asks the parental gate.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/audio.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "parents/shelf_item.h"

namespace parents {

// Chooses between two designs: for phones that lie on their side, and for all other screens.
class ShelfSceneController : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;

 private:
  engine::Ref<engine::SceneObject> iphoneLandscapeDesign, notIphoneLandscapeDesign;
};

class ShelfScene : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnDisabled() override;
  void OnCloseButtonPresses();
  void OnItemClick(bool canOpenApp, std::string bundleId, std::string url);

 private:
  void LayOut();
  void ShowApps();
  void LoadImageAndSetupWithTexture(const ShelfItemInfo& app, ShelfItem::ItemType itemType);
  void OpenAppAndroid(bool canOpenApp, const std::string& bundleId, const std::string& url);

  engine::Ref<engine::SceneObject> smallAppTemplate, bigAppTemplate;  // of the list
  engine::Ref<ShelfItem> bigBannerIpad, bigBannerIphone;
  engine::Ref<engine::Grid> allGames;
  engine::Ref<engine::Rectangle> closeBtn;
  engine::ClipPtr clickSound;

  engine::Ref<ShelfItem> bigBanner;  // what the screen's shape has chosen
  engine::Ref<engine::SceneObject> shelfItem;
  ShelfItems shelfItems;
  bool _isFirstClick = true;
};

}  // namespace parents
