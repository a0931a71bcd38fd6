// Brings the bundles of films, stories and games to the device and opens them. One for the whole run, on an object that
// survives. A tile, a player or an end screen names an item:
//
//   (*EpisodeBundleDownloadService::Instance)->LoadGamePack("ants", 2, {}, {this, &Tile::Open}, {this, &Tile::Fail});
//
// The item asked for last is the one that opens when it has come. Those before it go on and are stored.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "catalogue/bundle_names.h"
#include "catalogue/menu_item_data.h"
#include "delivery/bundle_download_service.h"
#include "delivery/bundle_pack.h"
#include "delivery/episode_bundle_cache_checker.h"
#include "delivery/launch.h"

namespace delivery {

class EpisodeBundleDownloadService : public engine::Component {
 public:
  using ItemType = catalogue::ItemType;
  using Item = catalogue::MenuItemData;
  static inline engine::PerRun<engine::Ref<EpisodeBundleDownloadService>> Instance;

  static const std::string& ActivePackKey() { return *Launch::s_activePackKey; }

  // Downloads were given up or content was deleted: whoever shows tiles looks again at what is there.
  static inline engine::PerRun<engine::Event<>> OnTilesOutdated;
  static inline engine::PerRun<engine::Event<>> OnDownloadsGivenUp;  // whoever shows their progress stops

  void Fields(engine::FieldList& f) override { f("_settings", _settings); }
  void OnCreated() override;
  void OnStart() override;
  void OnPause(bool isPaused) override;
  void OnDestroyed() override;

  // ---- loading. Progress counts whole bundles. A failure is told once for each bundle.
  using Progress = engine::Callback<float>;
  using Told = engine::Callback<>;
  engine::Task<> LoadGamePack(std::string episode, int gameIndex, Progress progressUpdateCallback,
                              Told onPackLoadFinished, Told onPackLoadFailed, bool loadReccomendedGame = false);
  engine::Task<> LoadVideoPack(std::string episode, Progress progressUpdateCallback, Told onPackLoadFinished,
                               Told onPackLoadFailed);
  engine::Task<> LoadStoryPack(std::string episode, Progress progressUpdateCallback, Told onPackLoadFinished,
                               Told onPackLoadFailed);
  engine::Task<> LoadBundlePack(Item item, Progress progressUpdateCallback, Told onPackLoadFinished,
                                Told onPackLoadFailed, bool loadReccomendedGame = false);
  // The same game once more: nothing is loaded again while it is still open.
  engine::Task<> ReloadCurrentGamePack(Item game, Told onPackLoadFinished, Told onPackLoadFailed);
  void DisableSceneLaunch();  // the child has changed its mind: downloads go on, nothing opens

  // ---- what is there, and what is on its way
  engine::PackRef GetLoadedBundle(const std::string& bundleName) const;  // none when it is not loaded
  float GetPackProgress(const std::string& packKey) const;               // 0 when it is not loading
  std::shared_ptr<BundlePack> GetLoadingPack(const Item& item) const;
  void AddPackToLoadingList(std::shared_ptr<BundlePack> pack) { _loadingPacks.push_back(std::move(pack)); }
  void RemovePackFromLoadingList(const Item& item) { std::erase(_loadingPacks, GetLoadingPack(item)); }
  const ZelkCDNSettings& GetSettings() const { return *_settings; }
  void AddLoadedBundle(engine::PackRef bundle, BundleType type = BundleType::AudioBundle);

  // ---- letting go
  engine::Task<> UnloadAllBundlesAsync();
  engine::Task<> UnloadAllBundlesAsyncExceptActive();
  engine::Task<> AbortAllDownloadsAndUnloadAllAsync();
  // What is open for the active item stays, unless that item is still on its way.
  engine::Task<> AbortAllDownloadsAndUnloadExceptLoadedActiveAsync();
  void DeleteEpisodeBundles(std::string episode);

  void InitBundleCachingCheck();  // once the catalogue is read

 private:
  std::vector<std::string> ActiveBundlesOf(ItemType itemType, const std::vector<std::string>& names,
                                           bool loadReccomendedGame) const;
  std::vector<BundleRef> MakeRecords(const Item& item, const std::shared_ptr<BundlePack>& pack);
  BundleRef CreateBundleData(const std::string& episode, const catalogue::BundleName& bundle, BundleType bundleType,
                             bool isBuiltIn, const std::shared_ptr<BundlePack>& pack);
  void OnBundleLoaded(std::shared_ptr<BundlePack> pack, std::string bundleName);
  void OnBundleFailed(std::shared_ptr<BundlePack> pack);
  void CheckInternetAndRetryDownload();

  std::shared_ptr<ZelkCDNSettings> _settings = std::make_shared<ZelkCDNSettings>();
  std::vector<std::shared_ptr<BundlePack>> _loadingPacks;
  bool isAfterGame_ = false;  // the pack before was a game's
  engine::Ref<BundleDownloadService> _bundleDownloadService;
};

}  // namespace delivery
