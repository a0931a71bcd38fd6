// The scene "ShelfScene": one of the maker's other apps in front, and below it those that are not installed yet. The
// first of them that is opened in a visit asks the parental gate.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/audio.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "parents/app_store_handler.h"
#include "parents/shelf_item.h"
#include "toolkit/scene/loading_layer.h"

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
  void OnDestroyed() override { DisposeBridge(); }
  void OnCloseButtonPresses();
  void OnItemClick(bool canOpenApp, std::string bundleId, std::string url);

  // ---- for systems on which a store page can lie over the app
  void DisposeBridge();
  long long GetIdFromUrl(const std::string& url) const;  // ".../id42" is 42
  static void ShowNoInternetAlert();
  static void HideLoadingLayer() { toolkit::LoadingLayer::HideLoadingLayer(); }
  std::unique_ptr<AppStoreHandler> _appStoreBridge;  // none: the store's own app opens
  int defaultStoreId = 0;                            // of an address without one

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

// A plainer shelf of all apps, which shows them and opens none.
class ShelfForParents : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnCloseButtonPresses();

 private:
  engine::Ref<engine::SceneObject> smallBannerTemplate, allGames, loadingLayer;
  engine::Ref<ShelfItem> bigBannerTemplate;
  ShelfItems shelfItems;
};

}  // namespace parents
