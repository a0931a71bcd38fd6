#include "delivery/episode_bundle_download_service.h"

#include "engine/log.h"

namespace delivery {

static const engine::Registered<EpisodeBundleDownloadService> kService("delivery/EpisodeBundleDownloadService");

void EpisodeBundleDownloadService::OnCreated() { *Instance = this; }

engine::PackRef EpisodeBundleDownloadService::GetLoadedBundle(const std::string& bundleName) const {
  engine::Log("[BundleProcessor]: GETTING LOADED BUNDLE " + bundleName);
  for (const auto& bundle : loadedBundles_)
    if (bundle->Name() == bundleName) return bundle;
  return nullptr;
}

}  // namespace delivery
