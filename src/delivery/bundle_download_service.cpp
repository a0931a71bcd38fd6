#include "delivery/bundle_download_service.h"

#include <algorithm>

#include "delivery/alert_manager.h"
#include "delivery/bundle_delete_service.h"
#include "delivery/download_manager.h"
#include "delivery/error_handler.h"
#include "delivery/path_provider.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/scene/scene_file.h"
#include "toolkit/scene/constants.h"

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

void BundleDownloadService::OnCreated() {
  queue_ = Object().Add<QueueManager>();
  queue_->fetch = [this](BundleRef record, CancelToken run) { return FetchUntilSettled(record, false, run); };
}

void BundleDownloadService::Init(std::shared_ptr<ZelkCDNSettings> settings) {
  settings_ = std::move(settings);
  PathProvider::CreateCacheFolder();
  DownloadManager::DropAllBegun();
}

// ---- many bundles

Task<> BundleDownloadService::LoadPackOnDevice(std::vector<BundleRef> bundles, CancelToken run) {
  for (const BundleRef& record : bundles) co_await FetchUntilSettled(record, true, run);
}

void BundleDownloadService::AbortAllDownloads() {
  Log("[BundleDownloadService] Abort all downloads");
  queue_->ClearQueue();
}
Task<> BundleDownloadService::AbortAllDownloadsAndUnloadAllAsync() {
  AbortAllDownloads();
  bundles.ClearActiveBundleList();
  bundles.UnloadAllBundles();
  co_return;
}
Task<> BundleDownloadService::AbortAllDownloadsAndUnloadExceptActiveAsync() {
  AbortAllDownloads();
  bundles.UnloadAllBundlesExceptActive();
  co_return;
}

// While somebody looks at one of them all are fetched again afterwards, for whoever hears of a failure gives up all
// downloads. Otherwise they are given up, and their cards offer them again.
void BundleDownloadService::PauseCurrentDownload() {
  Log("[BundleDownloadService] Pausing all downloads");
  queue_->Pause();
  if (!queue_->IsQueueActive()) return;  // the last one had just come
  (*OnDownloadInterrupted)();
  if (std::ranges::any_of(queue_->Waiting(), [&](const BundleRef& one) { return IsLookedAt(*one); }))
    return Log("DOWNLOAD ABORTED DUE APP PAUSE");
  while (queue_->IsQueueActive()) {
    FailCurrentDownload(*queue_->GetCurrentDownloadingBundle());
    queue_->DropSettled();
  }
}

void BundleDownloadService::RetryPausedDownloads() {
  if (!IsDownloadsPaused()) return;
  RetryCurrentDownload();
  queue_->Resume();
}

// ---- one bundle

// A failure that somebody looks at leaves it to them whether the bundle is given up.
Task<> BundleDownloadService::FetchUntilSettled(BundleRef record, bool isOnDevice, CancelToken run) {
  while (!record->IsSettled && !run.IsCancelled()) {
    co_await GetAssetBundleAsync(record, isOnDevice, run);
    if (!AlertManager::IsPopUpShown()) continue;
    Log("[QueueuManager]: ALERT IS SHOWN, WAITIGN WHILE ALERT IS HIDE");
    co_await Until([] { return !AlertManager::IsPopUpShown(); }, run);
    Log("[QueueuManager]: RELEASE QUEUE AFTER ALERT IS HIDDEN");
  }
}

Task<> BundleDownloadService::GetAssetBundleAsync(BundleRef record, bool isOnDevice, CancelToken run) {
  bool isThere = co_await BundleCacheManager::IsBundleOnDeviceAsync(record);
  Log("[BundleDownloadService]: " + record->Name + ", download status check: " + (isThere ? "True" : "False"));

  // Of a pack that is there only what is needed now is opened. In the queue all is, for something has to be fetched:
  // perhaps what is broken.
  DownloadManager::Arrival arrival;
  if (isThere && (IsLoadRequired(*record) || !(isOnDevice || record->IsBuiltIn))) {
    arrival.bundle = co_await OpenAsync(record, run);
    isThere = arrival.bundle || record->IsBuiltIn;
  }
  if (!isThere) {
    // A story and one of its games may want the same file. Who comes second looks anew when the first one is through.
    std::weak_ptr<void>& fetcher = fetchers_[record->GetLocalPath()];
    if (!fetcher.expired()) {
      co_await Until([&] { return fetcher.expired(); }, run);
      co_return;
    }
    const std::shared_ptr<void> self = std::make_shared<char>();
    fetcher = self;
    arrival = co_await DownloadManager::DownloadBundleAsync(
        {.name = record->Name,
         .url = record->CdnPath,
         .file = record->GetLocalPath(),
         .progress = [record](float part) { record->DownloadingProgress = part; },
         .isWelcome = [=, this](const PackRef& one) { return IsUsable(*record, one); }},
        settings_, run);
  }

  if (arrival.failure) ActionOnBundleDownloadFailed(record, *arrival.failure);
  else ActionOnDownloadCompleted(*record, arrival.bundle);
  if (arrival.failure != ErrorType::InsufficientStorage) co_await Seconds(settings_->DelayBetweenBundlesDownload, run);
}

bool BundleDownloadService::IsUsable(const BundleData& record, const PackRef& bundle) const {
  if (record.Type != BundleType::SceneBundle) return true;
  return IsOfAnEpisode(*bundle) && (!IsLoadRequired(record) || CanBeRead(bundle));
}

// None when it is not there or of no use. What can't be read stays until its successor has come: without it, its whole
// story would count as not there.
Task<PackRef> BundleDownloadService::OpenAsync(BundleRef record, CancelToken run) {
  PackRef bundle = record->IsBuiltIn ? co_await BundleProcessor::GetBundleFromStreamingAssetsAsync(record, run)
                                     : co_await BundleProcessor::GetBundleFromLocalFolderAsync(
                                           record->Name, record->GetLocalPath(), run);
  if (bundle && !IsUsable(*record, bundle)) bundle = nullptr;
  if (!bundle && !record->IsBuiltIn) (*OnSuccessorWanted)();
  co_return bundle;
}

void BundleDownloadService::ActionOnDownloadCompleted(BundleData& record, PackRef bundle) {
  record.FinishDownload();
  (*OnDownloadProgress)(1);
  if (!IsLoadRequired(record)) bundle = nullptr;
  if (bundle) bundles.AddLoadedBundle(bundle, record.Type);
  record.ActionOnSuccess(bundle);
}

// ---- failures

void BundleDownloadService::ActionOnBundleDownloadFailed(const BundleRef& record, ErrorType failCase) {
  (*OnDownloadInterrupted)();
  Log("[BundleDownloadService] bundle " + record->Name + " download failed, error: " + NameOf(failCase) + " ");
  if (IsLookedAt(*record)) {
    if (failCase == ErrorType::NoInternet && AlertManager::IsPopUpShown()) return;  // that answer is for all
    if (failCase == ErrorType::NoInternet)
      return ErrorHandler::HandleErrorAlert(failCase, {this, [this, record] { FailCurrentDownload(*record); }},
                                            {this, &BundleDownloadService::RetryCurrentDownload});
    ErrorHandler::HandleErrorAlert(failCase, {}, {});
  }
  FailCurrentDownload(*record);
}

bool BundleDownloadService::IsLookedAt(const BundleData& record) const {
  const bool isWaitedFor = IsLoadRequired(record) && !bundles.IsBundleLoaded(record.Name);
  return isWaitedFor || World::Now().ActiveScene() == toolkit::Constants::s_mainMenu || *s_recommendationsShownBy;
}

void BundleDownloadService::FailCurrentDownload(BundleData& record) {
  Log("[BundleDownloadService] FAILING CURRENT DOWNLOAD");
  record.IsSettled = true;
  DownloadManager::DropBegun(record.GetLocalPath());
  record.ActionOnFail();
}

void BundleDownloadService::RetryCurrentDownload() {
  Log("[BundleDownloadService] RETRY DOWNLOAD REQUESTED");
  (*OnRetryDownloadProcessed)();
}

}  // namespace delivery
