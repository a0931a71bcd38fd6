// A pack (an asset bundle) is one zip archive of scenes, pictures, sounds and films that came later than the app, or
// beside it. It is checked whole before anything of it is used: it opens with all its files intact, or not at all with
// one error line.
//
//   const auto pack = OpenPack("ants_game2_de.audio", PackCacheFile("ants_game2_de-audio"));
//   if (pack) MountPack(pack);            // from now on ReadContent() looks there first (content.h)
#pragma once

#include <atomic>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/machine/bytes.h"

struct zip;

namespace engine {

class Pack : public std::enable_shared_from_this<Pack> {
 public:
  ~Pack();
  Pack(const Pack&) = delete;

  const std::string& Name() const { return name_; }
  const std::vector<std::string>& Files() const { return files_; }  // full paths in the archive, in order
  bool Has(const std::string& path) const { return places_.contains(path); }
  std::optional<std::string> Read(const std::string& path) const;  // may be called from any thread
  BytesRef Open(const std::string& path) const;  // the same file, to be read piece by piece; none when it is not there

  // An asset by its bare name: "intro" finds "episodes/ants/game2/voices/intro.ogg". With an ending given, only files
  // of that kind count. Empty when there is none.
  std::string Find(const std::string& name, const std::string& ending = "") const;
  std::vector<std::string> Scenes() const;  // "episodes/ants/game2/scene", as scenes are loaded

 private:
  friend std::shared_ptr<const Pack> ReadPack(const std::string&, const std::string&, std::string&,
                                              const std::atomic<bool>&);
  class StoredFile;
  Pack() = default;
  bool IsWhole(std::uint64_t place, std::uint64_t size, const std::atomic<bool>& isWanted) const;
  std::optional<std::string> ReadPlace(std::uint64_t place, std::uint64_t size) const;

  std::string name_;
  std::vector<std::string> files_;
  std::map<std::string, std::uint64_t> places_;  // path to number in the archive
  zip* archive_ = nullptr;
  mutable std::mutex lock_;  // one archive serves one reader at a time
};
using PackRef = std::shared_ptr<const Pack>;

PackRef OpenPack(const std::string& name, const std::string& fullPath);  // none when it is not whole

// The same without holding up a frame. Ask IsDone() every frame, then take the result.
class PackOpening {
 public:
  PackOpening(std::string name, std::string fullPath);
  ~PackOpening();
  static bool IsAnyUnderWay();  // of those that somebody waits for
  PackOpening(const PackOpening&) = delete;
  bool IsDone() const;
  PackRef Take();  // once, when it is done; none and an error line when the pack is not whole

 private:
  struct Opened {
    std::atomic<bool> isWanted = true, isDone = false;
    PackRef pack;
    std::string error;
  };
  std::shared_ptr<Opened> opened_;
};

// Downloaded packs, kept by name and version in a folder of the data folder. They are found in every folder used so
// far and written to the last one. One that does not open is of no use any more: clear it, and fetch it again.
void UsePackCache(const std::string& folder);  // "packs" when none was named
bool IsPackCacheReady();
std::string PackCacheFile(const std::string& name, const std::string& version = "0");  // where it is, or belongs
bool IsPackCached(const std::string& name, const std::string& version = "0");
void ClearCachedPack(const std::string& name);  // every version
void ClearPackCache();

}  // namespace engine
