// Two more shelves with the maker's other apps.
//
// Instead of these the app uses parents/shelf_scene.h.
#pragma once

#include <memory>
#include <string>

#include "parents/shelf_scene.h"
#include "toolkit/scene/loading_layer.h"
#include "workshop/app_store_handler.h"

namespace workshop {

// A plainer shelf of all apps, which shows them and opens none.
class ShelfForParents : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnCloseButtonPresses();

 private:
  engine::Ref<engine::SceneObject> smallBannerTemplate, allGames, loadingLayer;
  engine::Ref<parents::ShelfItem> bigBannerTemplate;
  parents::ShelfItems shelfItems;
};

// For systems on which a store page can lie over the app.
class ShelfWithStorePages : public parents::ShelfScene {
 public:
  void Fields(engine::FieldList& f) override;
  void OnDestroyed() override { DisposeBridge(); }
  void DisposeBridge();
  long long GetIdFromUrl(const std::string& url) const;  // ".../id42" is 42
  static void ShowNoInternetAlert();
  static void HideLoadingLayer() { toolkit::LoadingLayer::HideLoadingLayer(); }

  std::unique_ptr<AppStoreHandler> _appStoreBridge;  // none: the store's own app opens
  int defaultStoreId = 0;                            // of an address without one
};

}  // namespace workshop
