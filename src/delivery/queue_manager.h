// The bundles that wait to be fetched, one after the other. The pack that was asked for last is next after the bundle in
// progress, which stays the first one until it has come or is given up.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "delivery/bundle_data.h"
#include "engine/scene/tasks.h"

namespace delivery {

class QueueManager : public engine::Component {
 public:
  std::function<engine::Task<>(BundleRef bundle, engine::CancelToken run)> fetch;  // until it is settled

  void AddPackOfBundles(const std::vector<BundleRef>& bundles);
  void AddToQueue(BundleRef bundle);              // one alone, behind all others
  BundleRef GetCurrentDownloadingBundle() const;  // none when nothing waits
  std::deque<BundleRef> Waiting() const { return queue_; }
  bool IsBundleInQueue(const std::string& bundleName) const;
  bool IsQueueActive() const { return !queue_.empty(); }
  void ClearQueue();

  void Pause();  // the bundle in progress is fetched again afterwards
  void Resume();
  void DropSettled();  // a queue that is empty then does not stay paused: the next pack would wait for ever
  bool IsPaused() const { return isPaused_; }

 private:
  void Start();
  void Stop();
  engine::Task<> ReleaseQueue(engine::CancelToken run);

  std::deque<BundleRef> queue_;  // the first one is being fetched
  engine::CancelSource run_;
  bool isRunning_ = false, isPaused_ = false;
};

}  // namespace delivery
