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
  BundleType type;
  std::string name;                                      // the file on the server: "ants_2.scene"
  std::string cachedName;                                // "ants_2-scene"
  std::string cdnPath;                                   // its address
  std::function<void(engine::PackRef)> ActionOnSuccess;  // none when it was only stored
  std::function<void()> ActionOnFail;
  bool isBuiltIn = false;

  float downloadingProgress = 0;  // 0 to 1
  bool isSettled = false;         // one of the two actions has been called

  std::string File() const;  // where it lies on the device, or will lie; a full path
  bool IsOnDevice() const;
  void DeleteFromDevice() const;
};
using BundleRef = std::shared_ptr<BundleData>;

// Films are in the cache of some devices and files on all others.
void ClearVideoBundleCache(const std::string& cachedName, const std::string& fileName);

}  // namespace delivery
