// One downloadable bundle on its way to the device.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/machine/packs.h"

namespace delivery {

enum class BundleType {
  VideoBundle,  // films: a file in the data folder
  SceneBundle,  // a game with its pictures: in the cache
  AudioBundle,  // a game's spoken lines in one language: in the cache
};

enum class ErrorType { DownloadPaused, InsufficientStorage, NoInternet, DownloadFailed };
const char* NameOf(ErrorType error);

struct BundleData {
  BundleType Type;
  std::string Name;                                      // the file on the server: "ants_2.scene"
  std::string CachedName;                                // "ants_2-scene"
  std::string CdnPath;                                   // its address
  std::function<void(engine::PackRef)> ActionOnSuccess;  // none when it was only stored
  std::function<void()> ActionOnFail;
  bool IsBuiltIn = false;

  float DownloadingProgress = 0;  // 0 to 1
  bool IsSettled = false;         // one of the two actions has been called

  std::string GetLocalPath() const;  // where it lies on the device, or will lie
  void FinishDownload();
};
using BundleRef = std::shared_ptr<BundleData>;

}  // namespace delivery
