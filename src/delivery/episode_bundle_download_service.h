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

#include "catalogue/item_type.h"
#include "delivery/bundle_download_service.h"
#include "delivery/bundle_pack.h"
#include "delivery/episode_bundle_cache_checker.h"
#include "delivery/launch.h"

namespace delivery {

class EpisodeBundleDownloadService : public engine::Component {
 public:
  using ItemType = catalogue::ItemType;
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
  engine::Task<> LoadGamePack(std::string episode, int gameIndex, engine::Callback<float> progressUpdateCallback,
                              engine::Callback<> onPackLoadFinished, engine::Callback<> onPackLoadFailed,
                              bool loadReccomendedGame = false);
  engine::Task<> LoadVideoPack(std::string episode, engine::Callback<float> progressUpdateCallback,
                               engine::Callback<> onPackLoadFinished, engine::Callback<> onPackLoadFailed);
  engine::Task<> LoadStoryPack(std::string episode, engine::Callback<float> progressUpdateCallback,
                               engine::Callback<> onPackLoadFinished, engine::Callback<> onPackLoadFailed);
  // The same game once more: nothing is loaded again while it is still open.
  engine::Task<> ReloadCurrentGamePack(std::string episode, int gameIndex,
                                       engine::Callback<float> progressUpdateCallback,
                                       engine::Callback<> onPackLoadFinished, engine::Callback<> onPackLoadFailed,
                                       bool loadReccomendedGame = false);
  void DisableSceneLaunch();  // the child has changed its mind: downloads go on, nothing opens

  // ---- what is there, and what is on its way
  engine::PackRef GetLoadedBundle(const std::string& bundleName) const;  // none when it is not loaded
  float GetPackProgress(const std::string& packKey) const;               // 0 when it is not loading
  std::shared_ptr<BundlePack> GetLoadingPack(ItemType itemType, const std::string& episode, int gameIndex) const;
  void RemovePackFromLoadingList(ItemType itemType, const std::string& episode, int gameIndex);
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
  engine::Task<> LoadBundlePack(std::string episode, ItemType itemType, int gameIndex,
                                engine::Callback<float> progressUpdateCallback, engine::Callback<> onPackLoadFinished,
                                engine::Callback<> onPackLoadFailed, bool loadReccomendedGame);
  std::vector<std::string> ActiveBundlesOf(ItemType itemType, const std::vector<std::string>& names,
                                           bool loadReccomendedGame) const;
  std::vector<BundleRef> MakeRecords(ItemType itemType, const std::string& episode, int gameIndex,
                                     const std::shared_ptr<BundlePack>& pack);
  BundleRef CreateBundleData(const std::string& episode, int index, BundleType bundleType, bool isGameVideo,
                             const std::shared_ptr<BundlePack>& pack);
  void OnBundleLoaded(std::shared_ptr<BundlePack> pack, std::string bundleName);
  void OnBundleFailed(std::shared_ptr<BundlePack> pack);
  void AbortAllDownloadsAndUnloadAll();
  void CheckInternetAndRetryDownload();

  std::shared_ptr<ZelkCDNSettings> _settings = std::make_shared<ZelkCDNSettings>();
  std::vector<std::shared_ptr<BundlePack>> _loadingPacks;
  std::shared_ptr<BundlePack> _currentPack;  // the one that was built last
  engine::Ref<BundleDownloadService> _bundleDownloadService;
};

}  // namespace delivery
