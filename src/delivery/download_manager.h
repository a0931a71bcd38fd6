// Brings one bundle from a server to its place on the device. It is written beside that place and moves there when it has
// opened whole: a hotel's login page, a full disk or a broken connection never costs a family what it has.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "delivery/bundle_data.h"
#include "delivery/zelk_cdn_settings.h"
#include "engine/scene/tasks.h"

namespace delivery::DownloadManager {

struct BundleAsk {
  std::string name, url, file;                            // `file`: the full path of its place
  std::function<void(float part)> progress;               // every frame, 0 to 1
  std::function<bool(const engine::PackRef&)> isWelcome;  // may turn away one that is whole
};
struct Arrival {
  engine::PackRef bundle;
  std::optional<ErrorType> failure;
};

engine::Task<Arrival> DownloadBundleAsync(BundleAsk ask, std::shared_ptr<ZelkCDNSettings> settings,
                                          engine::CancelToken run = {});

// After a broken connection the next fetch goes on where the last one ended. Who gives a bundle up drops its beginning.
void DropBegun(const std::string& file);
void DropAllBegun();  // also those of a run that was killed

}  // namespace delivery::DownloadManager
