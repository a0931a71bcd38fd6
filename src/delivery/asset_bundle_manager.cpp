#include "delivery/asset_bundle_manager.h"

#include <algorithm>
#include <cctype>

#include "delivery/checksum_list.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/web.h"

namespace delivery {

using namespace engine;

static const Registered<AssetBundleManager> kAssetBundleManager("delivery/AssetBundleManager");
static const Registered<ClearCache> kClearCache("delivery/ClearCache");

constexpr const char* kBundleEnding = ".bundle";
constexpr const char* kCheckSums = "bundle-checksums.json";  // the episodes' list has a file of its own

static std::string CachedName(const std::string& bundle) { return bundle + "-scene"; }

static std::string LowerCase(std::string name) {
  std::ranges::transform(name, name.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  return name;
}

void AssetBundleManager::OnAwakened() {
  if (!settings_) settings_ = LoadData<ZelkCDNSettings>("settings/content-server");
}

void AssetBundleManager::OnStarted() {
  if (!settings_->UrlFromS3.empty()) CheckForChanges();
}

Task<> AssetBundleManager::DownloadBundle(std::string nameOfAssetBundle, PackCallbacks callbacks) {
  if (activeAssetBundle_ && activeAssetBundle_->Name() == nameOfAssetBundle)
    co_return callbacks.loaded(activeAssetBundle_->Scenes(), true);
  LetGo();
  if (!IsSafeName(nameOfAssetBundle) || settings_->UrlFromS3.empty()) co_return callbacks.failed();

  const std::string file = PackCacheFile(CachedName(nameOfAssetBundle));
  const bool wasCached = IsPackCached(CachedName(nameOfAssetBundle));
  if (!wasCached) {
    const std::string url = settings_->GetFileCdnURL(nameOfAssetBundle + kBundleEnding);
    Log("url: " + url);
    WebRequest request({.url = url, .file = file, .mayReadLocalFiles = IsOnThisMachine(url)});
    while (!request.IsDone()) {
      if (!IsServerReachable(url)) co_return callbacks.failed();
      callbacks.progress(request.Progress());
      co_await NextFrame();
    }
    if (request.Result() != WebResult::Success) co_return callbacks.failed();
  }
  if (!co_await Open(nameOfAssetBundle, file, wasCached, callbacks)) ClearCachedPack(CachedName(nameOfAssetBundle));
}

Task<> AssetBundleManager::LoadAssetBundle(std::string nameOfAssetBundle, PackCallbacks callbacks) {
  const std::string name = LowerCase(nameOfAssetBundle);
  if (activeAssetBundle_ && activeAssetBundle_->Name() == name)
    co_return callbacks.loaded(activeAssetBundle_->Scenes(), true);
  LetGo();
  if (!IsSafeName(name)) co_return callbacks.failed();
  if (!co_await Open(name, ContentFolder() + "/" + catalogue::kBuiltInBundles + name + kBundleEnding, true, callbacks))
    Log("Failed to load AssetBundle!" + name);
}

Task<bool> AssetBundleManager::Open(std::string nameOfAssetBundle, std::string file, bool wasCached,
                                    PackCallbacks callbacks) {
  PackOpening opening(nameOfAssetBundle, file);
  co_await Until([&opening] { return opening.IsDone(); });
  const PackRef bundle = opening.Take();
  if (!bundle) {
    callbacks.failed();
    co_return false;
  }
  LetGo();  // another one may have come meanwhile
  MountPack(activeAssetBundle_ = bundle);
  callbacks.loaded(bundle->Scenes(), wasCached);
  co_return true;
}

bool AssetBundleManager::IsBundleDownloaded(const std::string& nameOfAssetBundle) {
  return IsPackCached(CachedName(LowerCase(nameOfAssetBundle)));
}

void AssetBundleManager::LetGo() { UnmountPack(std::exchange(activeAssetBundle_, nullptr)); }

// [{"name": "product.bundle", "crc": "5f1c"}]. Bundles that are new in the list, or gone from it, change nothing.
Task<> AssetBundleManager::CheckForChanges() {
  const std::string url = settings_->GetCheckSumCdnPath();
  WebRequest request({.url = url, .mostBytes = kMostJson, .mayReadLocalFiles = IsOnThisMachine(url)});
  while (!request.IsDone()) co_await NextFrame();
  if (request.Result() != WebResult::Success) co_return Log("The list of bundles did not come: " + request.Error());
  try {
    const ChecksumList now = ChecksumList::Read(Json::Parse(request.Text(), url), "crc");
    if (const auto text = ReadData(kCheckSums))
      for (const std::string& name : ChecksumList::Read(Json::Parse(*text, kCheckSums), "crc").OutdatedBy(now))
        if (now.HashOf(name) && name.ends_with(kBundleEnding)) {
          const std::string bundle = name.substr(0, name.size() - std::string(kBundleEnding).size());
          Log("deleting bundle: " + bundle);
          ClearCachedPack(CachedName(bundle));
        }
    WriteData(kCheckSums, request.Text());
  } catch (const JsonError& error) {
    Log(std::string("The list of bundles can't be read: ") + error.what());
  }
}

void ClearCache::OnButtonClicked() {
  ClearPackCache();
  for (const std::string& name : ListData()) DeleteData(name);
}

}  // namespace delivery
