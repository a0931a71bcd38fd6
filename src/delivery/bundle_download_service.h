// Fetches bundles, from the content server or from the device when they are there already, and opens those that are
// needed now. What fails while somebody looks at it asks the person what to do; anything else fails quietly.
//
//   QueueManager      which one is next
//   DownloadManager   one request to the server
//   BundleProcessor   which ones are open
//   ErrorHandler      the alerts
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "delivery/bundle_processor.h"
#include "delivery/queue_manager.h"
#include "delivery/zelk_cdn_settings.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace delivery {

class BundleDownloadService : public engine::Component {
 public:
  static inline engine::PerRun<engine::Event<float>> OnDownloadProgress;  // 1: a bundle has come
  static inline engine::PerRun<engine::Event<>> OnDownloadInterrupted;  // it failed, or the app went to the background
  static inline engine::PerRun<engine::Event<>> OnRetryDownloadProcessed;  // it is tried again
  static inline engine::PerRun<engine::Event<>> OnSuccessorWanted;         // one on the device can't be read any more

  // The end screen that offers other items at this moment: their downloads are looked at as well. None at other times.
  static inline engine::PerRun<engine::Ref<engine::Component>> s_recommendationsShownBy;

  void OnCreated() override;
  void OnDestroyed() override { AbortAllDownloads(); }
  void Init(std::shared_ptr<ZelkCDNSettings> settings);

  void AddBundlePackToQueue(const std::vector<BundleRef>& bundles) { queue_->AddPackOfBundles(bundles); }
  void AddBundleToQueue(BundleRef bundle) { queue_->AddToQueue(std::move(bundle)); }
  bool IsQueueActive() const { return queue_->IsQueueActive(); }
  engine::Task<> LoadPackOnDevice(std::vector<BundleRef> bundles, engine::CancelToken run);  // past the queue

  // Nobody is told: neither alerts nor the bundles' own actions follow.
  engine::Task<> AbortAllDownloadsAndUnloadAllAsync();
  engine::Task<> AbortAllDownloadsAndUnloadExceptActiveAsync();

  void PauseCurrentDownload();
  void RetryPausedDownloads();
  bool IsDownloadsPaused() const { return queue_->IsPaused(); }

  BundleProcessor bundles;

 private:
  engine::Task<> FetchUntilSettled(BundleRef record, bool isOnDevice, engine::CancelToken run);
  engine::Task<> GetAssetBundleAsync(BundleRef record, bool isOnDevice, engine::CancelToken run);
  engine::Task<engine::PackRef> OpenAsync(BundleRef record, engine::CancelToken run);
  bool IsLoadRequired(const BundleData& record) const { return bundles.IsActiveBundle(record.Name); }
  bool IsUsable(const BundleData& record, const engine::PackRef& bundle) const;
  void ActionOnDownloadCompleted(BundleData& record, engine::PackRef bundle);

  void ActionOnBundleDownloadFailed(const BundleRef& record, ErrorType failCase);
  bool IsLookedAt(const BundleData& record) const;
  void FailCurrentDownload(BundleData& record);
  void RetryCurrentDownload();
  void AbortAllDownloads();

  std::shared_ptr<ZelkCDNSettings> settings_ = std::make_shared<ZelkCDNSettings>();
  engine::Ref<QueueManager> queue_;
  std::map<std::string, std::weak_ptr<void>> fetchers_;  // by file; expired when nobody fetches it
};

}  // namespace delivery
