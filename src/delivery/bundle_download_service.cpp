#include "delivery/bundle_download_service.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "delivery/alert_manager.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/scene/scene_file.h"

namespace delivery {

using namespace engine;

static const Registered<BundleDownloadService> kBundleDownloadService("delivery/BundleDownloadService");

namespace {

// A game's files are found before those of the app, so a bundle may only bring files of episodes.
bool IsOfAnEpisode(const Pack& game) {
  if (std::ranges::all_of(game.Files(), [](const std::string& file) { return file.starts_with("episodes/"); }))
    return true;
  LogError("The bundle " + game.Name() + " brings files that are no episode's");
  return false;
}

// Its scene names fields of the code, and one that was fetched before an update of the app may name other fields.
bool CanBeRead(const PackRef& game) {
  std::string fault;
  MountPack(game);
  for (const std::string& scene : game->Scenes()) fault += SceneBuilder::FaultIn(scene);
  UnmountPack(game);
  if (!fault.empty()) LogWarning("This version of the app can't read " + game->Name() + ": " + fault);
  return fault.empty();
}

}  // namespace

void BundleDownloadService::Init(std::shared_ptr<ZelkCDNSettings> settings) {
  settings_ = std::move(settings);
  UsePackCache(ZelkCDNSettings::CacheFolderName);
  DropAllBegun();
}

// ---- the queue

void BundleDownloadService::AddBundlePackToQueue(const std::vector<BundleRef>& bundles) {
  queue_.insert(queue_.begin() + !queue_.empty(), bundles.begin(), bundles.end());
  StartQueue();
}

void BundleDownloadService::StartQueue() {
  if (isQueueRunning_ || isDownloadsPaused_) return;
  isQueueRunning_ = true;
  ReleaseQueue(queueRun_.Token());
}

void BundleDownloadService::StopQueue() {
  isQueueRunning_ = false;
  std::exchange(queueRun_, CancelSource()).Cancel();
}

Task<> BundleDownloadService::ReleaseQueue(CancelToken run) {
  while (!queue_.empty()) {
    const BundleRef record = queue_.front();
    Log("[QueueManager]: Releasing queue, starting load of bundle " + record->name);
    co_await FetchUntilSettled(record, false, run);
    if (run.IsCancelled()) co_return;
    queue_.pop_front();
  }
  isQueueRunning_ = false;
}

Task<> BundleDownloadService::LoadPackOnDevice(std::vector<BundleRef> bundles, CancelToken run) {
  for (const BundleRef& record : bundles) co_await FetchUntilSettled(record, true, run);
}

void BundleDownloadService::AbortAllDownloads() {
  Log("[BundleDownloadService] Abort all downloads");
  isDownloadsPaused_ = false;
  StopQueue();
  for (const BundleRef& record : std::exchange(queue_, {})) DropBegun(record->File());
}

// What somebody looks at is fetched again afterwards. Anything else is given up, and its card offers it again.
void BundleDownloadService::PauseCurrentDownload() {
  if (queue_.empty()) return;
  Log("[BundleDownloadService] Pausing all downloads");
  isDownloadsPaused_ = true;
  StopQueue();
  if (const BundleRef record = queue_.front(); !record->isSettled)
    ActionOnBundleDownloadFailed(record, ErrorType::DownloadPaused);
  if (!queue_.empty() && queue_.front()->isSettled) queue_.pop_front();
  if (queue_.empty()) isDownloadsPaused_ = false;  // or whatever comes next would wait for ever
}

void BundleDownloadService::RetryPausedDownloads() {
  if (!isDownloadsPaused_) return;
  isDownloadsPaused_ = false;
  RetryCurrentDownload();
  StartQueue();
}

// ---- one bundle

// A failure that somebody looks at leaves it to them whether the bundle is given up.
Task<> BundleDownloadService::FetchUntilSettled(BundleRef record, bool isOnDevice, CancelToken run) {
  while (!record->isSettled && !run.IsCancelled()) {
    co_await GetAssetBundleAsync(record, isOnDevice, run);
    if (!AlertManager::IsPopUpShown()) continue;
    Log("[QueueuManager]: ALERT IS SHOWN, WAITIGN WHILE ALERT IS HIDE");
    co_await Until([] { return !AlertManager::IsPopUpShown(); }, run);
    Log("[QueueuManager]: RELEASE QUEUE AFTER ALERT IS HIDDEN");
  }
}

Task<> BundleDownloadService::GetAssetBundleAsync(BundleRef record, bool isOnDevice, CancelToken run) {
  bool isThere = record->IsOnDevice();
  Log("[BundleDownloadService]: " + record->name + ", download status check: " + (isThere ? "True" : "False"));

  // Of a pack that is there only what is needed now is opened. In the queue all is, for something has to be fetched:
  // perhaps what is broken.
  Arrival arrival;
  if (isThere && (bundles.IsActiveBundle(record->name) || !(isOnDevice || record->isBuiltIn))) {
    arrival.bundle = co_await OpenAsync(record, run);
    isThere = arrival.bundle || record->isBuiltIn;
  }
  if (!isThere)
    arrival =
        co_await DownloadBundleAsync({.name = record->name,
                                      .url = record->cdnPath,
                                      .file = record->File(),
                                      .progress = [record](float part) { record->downloadingProgress = part; },
                                      .isWelcome = [=, this](const PackRef& one) { return IsUsable(*record, one); }},
                                     settings_, run);

  if (arrival.failure) ActionOnBundleDownloadFailed(record, *arrival.failure);
  else ActionOnDownloadCompleted(*record, arrival.bundle);
  if (arrival.failure != ErrorType::InsufficientStorage) co_await Seconds(settings_->DelayBetweenBundlesDownload, run);
}

bool BundleDownloadService::IsUsable(const BundleData& record, const PackRef& bundle) const {
  if (record.type != BundleType::SceneBundle) return true;
  return IsOfAnEpisode(*bundle) && (!bundles.IsActiveBundle(record.name) || CanBeRead(bundle));
}

// None when it is not there or of no use; it is deleted then.
Task<PackRef> BundleDownloadService::OpenAsync(BundleRef record, CancelToken run) {
  const std::string file = record->File();
  if (record->isBuiltIn && !std::filesystem::exists(file)) co_return nullptr;  // its files lie in the app's content
  PackRef bundle = co_await OpenBundle(record->name, file, run);
  if (bundle && !IsUsable(*record, bundle)) bundle = nullptr;
  if (!bundle && !record->isBuiltIn) {
    record->DeleteFromDevice();
    (*OnBundleLost)();
  }
  co_return bundle;
}

void BundleDownloadService::ActionOnDownloadCompleted(BundleData& record, PackRef bundle) {
  record.downloadingProgress = 1;
  record.isSettled = true;
  (*OnDownloadProgress)(1);
  if (!bundles.IsActiveBundle(record.name)) bundle = nullptr;
  if (bundle) bundles.AddLoadedBundle(bundle, record.type);
  record.ActionOnSuccess(bundle);
}

// ---- failures

void BundleDownloadService::ActionOnBundleDownloadFailed(const BundleRef& record, ErrorType failCase) {
  (*OnDownloadInterrupted)();
  Log("[BundleDownloadService] bundle " + record->name + " download failed, error: " + NameOf(failCase) + " ");
  if (IsLookedAt(*record)) {
    if (failCase == ErrorType::NoInternet)
      return AlertManager::ShowNoInternetAlert({this, &BundleDownloadService::RetryCurrentDownload},
                                               {this, [this, record] { FailCurrentDownload(*record); }});
    if (failCase == ErrorType::DownloadPaused) return Log("DOWNLOAD ABORTED DUE APP PAUSE");
    if (failCase == ErrorType::InsufficientStorage) AlertManager::ShowInsufficientStorageAlert({});
    if (failCase == ErrorType::DownloadFailed) AlertManager::ShowDownloadFailedAlert({});
  }
  FailCurrentDownload(*record);
}

bool BundleDownloadService::IsLookedAt(const BundleData& record) const {
  return bundles.IsActiveBundle(record.name) || World::Now().ActiveScene() == "MainMenu" || *s_recommendationsShownBy;
}

void BundleDownloadService::FailCurrentDownload(BundleData& record) {
  Log("[BundleDownloadService] FAILING CURRENT DOWNLOAD");
  record.isSettled = true;
  DropBegun(record.File());
  record.ActionOnFail();
}

void BundleDownloadService::RetryCurrentDownload() {
  Log("[BundleDownloadService] RETRY DOWNLOAD REQUESTED");
  (*OnRetryDownloadProcessed)();
}

}  // namespace delivery
