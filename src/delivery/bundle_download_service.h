// Fetches bundles, one after the other: from the content server, or from the device when they are there already.
//
// Packs wait in a queue; the pack that was asked for last is next after the bundle in progress. What fails while
// somebody looks at it asks the person what to do; anything else fails quietly.
#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "delivery/bundle_fetch.h"
#include "delivery/bundle_processor.h"
#include "delivery/zelk_cdn_settings.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace delivery {

class BundleDownloadService : public engine::Component {
 public:
  static inline engine::PerRun<engine::Event<>> OnDownloadInterrupted;  // it failed, or the app went to the background
  static inline engine::PerRun<engine::Event<>> OnRetryDownloadProcessed;  // it is tried again
  static inline engine::PerRun<engine::Event<float>>
      OnDownloadProgress;  // 1: the fetch of a bundle has come to its end
  static inline engine::PerRun<engine::Event<>>
      OnBundleLost;  // one that was on the device is of no use, and fetched anew

  // The end screen that offers other items at this moment: their downloads are looked at as well. None at other times.
  static inline engine::PerRun<engine::Ref<engine::Component>> s_recommendationsShownBy;

  void Init(std::shared_ptr<ZelkCDNSettings> settings);
  void OnDestroyed() override { AbortAllDownloads(); }

  void AddBundlePackToQueue(const std::vector<BundleRef>& bundles);
  engine::Task<> LoadPackOnDevice(std::vector<BundleRef> bundles, engine::CancelToken run);  // past the queue
  bool IsQueueActive() const { return !queue_.empty(); }

  void AbortAllDownloads();  // nobody is told: neither alerts nor the bundles' own actions follow

  void PauseCurrentDownload();
  void RetryPausedDownloads();
  bool IsDownloadsPaused() const { return isDownloadsPaused_; }

  BundleProcessor bundles;

 private:
  void StartQueue();
  void StopQueue();
  engine::Task<> ReleaseQueue(engine::CancelToken run);
  engine::Task<> FetchUntilSettled(BundleRef record, bool isOnDevice, engine::CancelToken run);
  engine::Task<> GetAssetBundleAsync(BundleRef record, bool isOnDevice, engine::CancelToken run);
  bool IsUsable(const BundleData& record, const engine::PackRef& bundle) const;
  engine::Task<engine::PackRef> OpenAsync(BundleRef record, engine::CancelToken run);

  void ActionOnDownloadCompleted(BundleData& record, engine::PackRef bundle);
  void ActionOnBundleDownloadFailed(const BundleRef& record, ErrorType failCase);
  bool IsLookedAt(const BundleData& record) const;
  void FailCurrentDownload(BundleData& record);
  void RetryCurrentDownload();

  std::shared_ptr<ZelkCDNSettings> settings_ = std::make_shared<ZelkCDNSettings>();
  std::deque<BundleRef> queue_;  // the first one is being fetched
  engine::CancelSource queueRun_;
  bool isQueueRunning_ = false, isDownloadsPaused_ = false;
};

}  // namespace delivery
