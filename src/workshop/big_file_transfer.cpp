/*
 * Writes a file on a thread of its own and reports the outcome through a callback. The component
 * itself only provides a named object and the instance; writing needs neither.
 */
#include "workshop/big_file_transfer.h"

#include <thread>

#include "engine/base/log.h"
#include "engine/machine/files.h"

namespace workshop {

using namespace engine;

static const Registered<BigFileTransfer> kBigFileTransfer("workshop/BigFileTransfer");

void BigFileTransfer::OnCreated() {
  constexpr const char* kName = "BigFileTransfer1";
  // Only an object made while none bears this name takes the name and survives scene changes.
  if (!FindByName(kName)) {
    Object().name = kName;
    Survive(Object());
  }
  *instance = this;
}

void BigFileTransfer::WriteAllBytesAsync(std::string data, std::string savePath, OnWriteComplete callback) {
  if (log) Log("save path API start: " + savePath);
  // The thread owns its data, path and callback, since the caller has long returned. It is
  // detached: nobody waits for it.
  std::thread([data = std::move(data), savePath = std::move(savePath), callback = std::move(callback)] {
    const bool isSaved = ReplaceFile(savePath, data);
    if (!isSaved) Log("Data Not Saved");
    else if (log) Log("data saved!- used threading for path: " + savePath);
    if (callback) callback(isSaved);
  }).detach();
}

}  // namespace workshop
