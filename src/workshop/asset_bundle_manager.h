// A bundle of the product's own, such as one that an intro fetches behind a progress bar. One is open at a time. The app
// fetches its episodes with delivery/episode_bundle_download_service.h instead.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "delivery/zelk_cdn_settings.h"
#include "engine/machine/packs.h"
#include "engine/scene/tasks.h"
#include "toolkit/scene/persistent_singleton.h"

namespace workshop {

// "settings/BundlesController": what the product's own bundle is called.
struct BundlesController {
  std::string productName;
  bool scenesAsSeperateBundles = true;  // for those who author the content; nobody asks here
  void Fields(engine::FieldList& f) {
    f("productName", productName)("scenesAsSeperateBundles", scenesAsSeperateBundles);
  }
};

class AssetBundleManager : public toolkit::PersistentSingleton<AssetBundleManager> {
 public:
  // Told the progress from 0 to 1, then either the paths of the bundle's scenes and whether they were there already, or
  // that it failed.
  struct PackCallbacks {
    std::function<void(float part)> progress;
    std::function<void(std::vector<std::string> scenes, bool wasCached)> loaded;
    std::function<void()> failed;
  };
  void Fields(engine::FieldList& f) override { f("settings", settings_); }

  engine::Task<> DownloadBundle(std::string nameOfAssetBundle, PackCallbacks callbacks);
  engine::Task<> LoadAssetBundle(std::string nameOfAssetBundle, PackCallbacks callbacks);  // one that came with the app
  static bool IsBundleDownloaded(const std::string& nameOfAssetBundle);

 protected:
  void OnAwakened() override;
  void OnStarted() override;
  void OnInstanceDestroyed() override { LetGo(); }

 private:
  engine::Task<> CheckForChanges();
  void Use(const engine::PackRef& bundle, bool wasCached, const PackCallbacks& callbacks);
  void LetGo();

  std::shared_ptr<delivery::ZelkCDNSettings> settings_;  // unless a scene says otherwise: "settings/product-server"
  engine::PackRef activeAssetBundle_;
};

// For developers: forgets everything that was downloaded or stored.
class ClearCache : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f.Does("OnButtonClicked", &ClearCache::OnButtonClicked); }
  void OnButtonClicked();
};

}  // namespace workshop
