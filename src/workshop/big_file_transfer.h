// Writes many bytes to a file without holding up a frame.
//
//   BigFileTransfer::WriteAllBytesAsync(std::move(bytes), path, [](bool success) { ... });
//
// The callback comes from the thread that writes: it must not touch the scene.
//
// Instead of this the app uses ReplaceFile: engine/machine/files.h.
#pragma once

#include <atomic>
#include <functional>
#include <string>

#include "engine/scene/world.h"

namespace workshop {

class BigFileTransfer : public engine::Component {
 public:
  using OnWriteComplete = std::function<void(bool success)>;
  static inline engine::PerRun<engine::Ref<BigFileTransfer>> instance;  // the last one made
  static inline std::atomic<bool> log = false;

  void OnCreated() override;

  // The file appears whole or not at all.
  static void WriteAllBytesAsync(std::string data, std::string savePath, OnWriteComplete callback);
};

}  // namespace workshop
