/*
 * Opens one bundle at a time, from the device's cache, from the server or from the app's own
 * content, and mounts it so that its scenes can be used. DownloadBundle and LoadAssetBundle get
 * hold of a bundle in different ways and both end in Use, which swaps it in and tells the caller.
 * At the start CheckForChanges compares the server's checksums with those stored last time and
 * drops outdated bundles from the cache, so that the next DownloadBundle fetches them anew.
 */
#include "workshop/asset_bundle_manager.h"

#include <algorithm>

#include "delivery/bundle_cache_checker.h"
#include "delivery/bundle_delete_service.h"
#include "delivery/bundle_processor.h"
#include "delivery/download_manager.h"
#include "engine/base/log.h"
#include "engine/base/words.h"
#include "engine/machine/content.h"
#include "engine/machine/files.h"
#include "engine/scene/web.h"

namespace workshop {

using namespace engine;
using namespace delivery;

static const Registered<AssetBundleManager> kAssetBundleManager("workshop/AssetBundleManager");
static const Registered<ClearCache> kClearCache("workshop/ClearCache");

constexpr const char* kBundleEnding = ".bundle";
constexpr const char* kCheckSums = "bundle-checksums.json";  // on the device the episodes' list has the server's name

// Storing, looking up and deleting must all go through this name: "product" is kept as
// "product-scene". A caller that used the bare name would miss the cached copy.
static std::string CachedName(const std::string& bundle) { return bundle + "-scene"; }

void AssetBundleManager::OnAwakened() {
  // Settings that the scene has set win over the default ones.
  if (!settings_) settings_ = LoadData<ZelkCDNSettings>("settings/product-server");
}

void AssetBundleManager::OnStarted() {
  // Without a server address there is no list to compare with, and DownloadBundle reports failure
  // too.
  if (!settings_->UrlFromS3.empty()) CheckForChanges();
}

Task<> AssetBundleManager::DownloadBundle(std::string nameOfAssetBundle, PackCallbacks callbacks) {
  // The bundle that is already open is answered at once, without unmounting it, and counts as
  // cached.
  if (activeAssetBundle_ && activeAssetBundle_->Name() == nameOfAssetBundle)
    co_return callbacks.loaded(activeAssetBundle_->Scenes(), true);
  // The old bundle goes before the new one is fetched, so after a failure it is not open any more.
  LetGo();
  if (!IsSafeName(nameOfAssetBundle) || settings_->UrlFromS3.empty()) co_return callbacks.failed();

  const std::string file = PackCacheFile(CachedName(nameOfAssetBundle));
  PackRef bundle;
  // A cached copy that can't be opened leaves the bundle null, and the code below then downloads
  // it as if it had never been there.
  if (BundleCacheManager::IsBundleCached(CachedName(nameOfAssetBundle)))
    bundle = co_await BundleProcessor::GetBundleFromLocalFolderAsync(nameOfAssetBundle, file);
  const bool wasCached = bundle != nullptr;
  if (!wasCached) {
    const std::string url = settings_->GetFileCdnURL(nameOfAssetBundle + kBundleEnding);
    Log("url: " + url);
    bundle = (co_await DownloadManager::DownloadBundleAsync(
                  {.name = nameOfAssetBundle, .url = url, .file = file, .progress = callbacks.progress}, settings_))
                 .bundle;
  }
  Use(bundle, wasCached, callbacks);
}

Task<> AssetBundleManager::LoadAssetBundle(std::string nameOfAssetBundle, PackCallbacks callbacks) {
  // Built-in bundles are looked up by lower-case names, so "Product" and "product" open the same
  // one.
  const std::string name = LowerCase(nameOfAssetBundle);
  if (activeAssetBundle_ && activeAssetBundle_->Name() == name)
    co_return callbacks.loaded(activeAssetBundle_->Scenes(), true);
  LetGo();
  if (!IsSafeName(name)) co_return callbacks.failed();
  const PackRef bundle = co_await BundleProcessor::GetBundleFromLocalFolderAsync(
      name, ContentFolder() + "/" + catalogue::kBuiltInBundles + name + kBundleEnding);
  // What came with the app was never downloaded, so it is reported as cached.
  Use(bundle, true, callbacks);
  if (!bundle) Log("Failed to load AssetBundle!" + name);
}

// Mounts before it calls back, so that the scenes the callback hears of can be opened straight
// away.
void AssetBundleManager::Use(const PackRef& bundle, bool wasCached, const PackCallbacks& callbacks) {
  if (!bundle) return callbacks.failed();
  LetGo();  // another one may have come meanwhile
  MountPack(activeAssetBundle_ = bundle);
  callbacks.loaded(bundle->Scenes(), wasCached);
}

bool AssetBundleManager::IsBundleDownloaded(const std::string& nameOfAssetBundle) {
  return BundleCacheManager::IsBundleCached(CachedName(LowerCase(nameOfAssetBundle)));
}

// The field is emptied together with the unmounting, so no bundle is unmounted twice.
void AssetBundleManager::LetGo() { UnmountPack(std::exchange(activeAssetBundle_, nullptr)); }

// [{"name": "product.bundle", "crc": "5f1c"}]. Bundles that are new in the list, or gone from it, change nothing.
Task<> AssetBundleManager::CheckForChanges() {
  const std::string url = settings_->GetCheckSumCdnPath();
  WebRequest request({.url = url, .mostBytes = kMostJson, .mayReadLocalFiles = IsOnThisMachine(url)});
  co_await request.Done();
  // With no answer, both the cache and the stored list stay as they are, and bundles already on
  // the device remain usable.
  if (request.Result() != WebResult::Success) co_return Log("The list of bundles did not come: " + request.Error());
  try {
    using namespace BundleCacheCheker;
    const BundleHashes now = ReadHashes(Json::Parse(request.Text(), url), "crc");
    // On a first run no list is stored, so nothing is deleted; the new one is only kept for next
    // time.
    if (const auto text = ReadData(kCheckSums))
      for (const std::string& name : ChangedSince(ReadHashes(Json::Parse(*text, kCheckSums), "crc"), now))
        if (std::ranges::count(now, name, &BundleHashElement::name) > 0 && name.ends_with(kBundleEnding)) {
          // If the checksum of "product.bundle" has changed, the ending comes off and the cached
          // "product-scene" is cleared.
          const std::string bundle = name.substr(0, name.size() - std::string(kBundleEnding).size());
          Log("deleting bundle: " + bundle);
          BundleDeleteService::ClearBundleCache(CachedName(bundle));
        }
    // Stored only after the outdated bundles are cleared. If the app stops before this, the old
    // list remains and the next start finds the same changes again. A list that can't be parsed
    // never gets here and does not replace the old one.
    WriteData(kCheckSums, request.Text());
  } catch (const JsonError& error) {
    Log(std::string("The list of bundles can't be read: ") + error.what());
  }
}

void ClearCache::OnButtonClicked() {
  ClearPackCache();
  for (const std::string& name : ListData()) DeleteData(name);
}

}  // namespace workshop
