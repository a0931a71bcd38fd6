/*
 * Fetches the queued bundles one at a time through the fetch callback, in one coroutine. Adding
 * bundles starts it when it is idle and not paused; pausing or clearing cancels its token, and it
 * then leaves without touching the queue. The front bundle is removed only after its fetch has
 * returned, so a pause keeps it for the next run.
 */
#include "delivery/queue_manager.h"

#include <algorithm>
#include <utility>

#include "delivery/download_manager.h"
#include "engine/base/log.h"

namespace delivery {

using namespace engine;

static const Registered<QueueManager> kQueueManager("delivery/QueueManager");

void QueueManager::AddPackOfBundles(const std::vector<BundleRef>& bundles) {
  // The bool counts as 0 or 1: a pack x, y added to a, b gives a, x, y, b.
  queue_.insert(queue_.begin() + !queue_.empty(), bundles.begin(), bundles.end());
  Start();
}

void QueueManager::AddToQueue(BundleRef bundle) {
  Log("[QueueManager]: Adding bundle data to queue " + bundle->Name);
  queue_.push_back(std::move(bundle));
  Start();
}

BundleRef QueueManager::GetCurrentDownloadingBundle() const { return queue_.empty() ? nullptr : queue_.front(); }

bool QueueManager::IsBundleInQueue(const std::string& bundleName) const {
  return std::ranges::any_of(queue_, [&](const BundleRef& bundle) { return bundle->Name == bundleName; });
}

void QueueManager::ClearQueue() {
  isPaused_ = false;
  Stop();
  for (const BundleRef& bundle : std::exchange(queue_, {})) DownloadManager::DropBegun(bundle->GetLocalPath());
}

void QueueManager::Pause() {
  isPaused_ = true;
  Stop();
  // A bundle may be settled before its fetch has returned; left here, it would be fetched again.
  DropSettled();
}

void QueueManager::DropSettled() {
  std::erase_if(queue_, [](const BundleRef& bundle) { return bundle->IsSettled; });
  if (queue_.empty()) isPaused_ = false;
}

void QueueManager::Resume() {
  isPaused_ = false;
  Start();
}

void QueueManager::Start() {
  if (isRunning_ || isPaused_) return;
  isRunning_ = true;
  ReleaseQueue(run_.Token());
}

void QueueManager::Stop() {
  isRunning_ = false;
  std::exchange(run_, CancelSource()).Cancel();
}

Task<> QueueManager::ReleaseQueue(CancelToken run) {
  while (!queue_.empty()) {
    const BundleRef bundle = queue_.front();
    Log("[QueueManager]: Releasing queue, starting load of bundle " + bundle->Name);
    co_await fetch(bundle, run);
    // By now the queue may be cleared or refilled and a new run begun, so neither the front bundle
    // nor isRunning_ is this run's to change.
    if (run.IsCancelled()) co_return;
    queue_.pop_front();
  }
  isRunning_ = false;
}

}  // namespace delivery
