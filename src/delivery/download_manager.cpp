#include "delivery/download_manager.h"

#include <algorithm>
#include <filesystem>

#include "delivery/bundle_processor.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/scene/web.h"

namespace delivery::DownloadManager {

using namespace engine;

namespace {

constexpr std::int64_t kLargestBundle = std::int64_t{1} << 30;  // a larger one would not be opened
constexpr const char* kBegun = ".begun";

// `leastRoom`: the least free space that was seen while it came. What did not fit is deleted by now.
ErrorType Judge(const WebRequest& request, int leastRoom, const ZelkCDNSettings& settings) {
  if (request.Result() == WebResult::ConnectionError || !IsServerReachable(request.Url())) return ErrorType::NoInternet;
  const bool isDiskFull = request.Result() == WebResult::DataError && leastRoom < settings.StorageThresholdMB;
  return isDiskFull ? ErrorType::InsufficientStorage : ErrorType::DownloadFailed;
}

}  // namespace

Task<Arrival> DownloadBundleAsync(BundleAsk ask, std::shared_ptr<ZelkCDNSettings> settings, CancelToken run) {
  const auto fail = [&](ErrorType error, const std::string& why) {
    Log("[DownloadManager]: DOWNLOAD OF " + ask.name + " FAILED, ERROR: " + NameOf(error) + ", " + why);
    return Arrival{.failure = error};
  };
  if (!StorageChecker::IsEnoughStorage(*settings)) co_return fail(ErrorType::InsufficientStorage, "there is no room");
  if (!IsServerReachable(ask.url)) co_return fail(ErrorType::NoInternet, "there is no network");

  Log("[DownloadManager]: STARTING DOWNLOAD FROM " + ask.url);
  const std::string begun = ask.file + kBegun;
  std::error_code none;
  if (!std::filesystem::exists(begun, none)) {  // or it had come whole when the app was paused
    WebRequest request(
        {.url = ask.url, .file = begun, .mostBytes = kLargestBundle, .mayReadLocalFiles = IsOnThisMachine(ask.url)});
    int leastRoom = FreeStorageMegabytes();
    while (!request.IsDone()) {
      if (!IsServerReachable(ask.url)) co_return fail(ErrorType::NoInternet, "the network is gone");
      if (ask.progress) ask.progress(request.Progress());
      leastRoom = std::min(leastRoom, FreeStorageMegabytes());
      co_await NextFrame(run);
    }
    if (request.Result() != WebResult::Success) co_return fail(Judge(request, leastRoom, *settings), request.Error());
  }

  PackRef bundle = co_await BundleProcessor::GetBundleFromLocalFolderAsync(ask.name, begun, run);
  if (bundle && ask.isWelcome && !ask.isWelcome(bundle)) bundle = nullptr;
  std::error_code error;
  if (bundle) std::filesystem::rename(begun, ask.file, error);
  if (!bundle || error) {
    DropBegun(ask.file);
    co_return fail(ErrorType::DownloadFailed, bundle ? error.message() : "it is no bundle");
  }
  Log("[DownloadManager]: DOWNLOAD OF " + ask.name + " COMPLETED");
  co_return Arrival{.bundle = bundle};
}

void DropBegun(const std::string& file) {
  std::error_code none;
  for (const char* end : {"", ".part", ".part.state"}) std::filesystem::remove(file + kBegun + end, none);
}

void DropAllBegun() {
  std::error_code none;
  std::vector<std::filesystem::path> begun;
  for (const auto& file : std::filesystem::recursive_directory_iterator(DataFolder(), none))
    if (file.path().filename().string().find(kBegun) != std::string::npos) begun.push_back(file.path());
  for (const auto& file : begun) std::filesystem::remove(file, none);
}

}  // namespace delivery::DownloadManager
