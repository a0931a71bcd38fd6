/*
 * Checks zip archives, serves the files in them and finds packs in the cache folders. ReadPack
 * vets the list of names and sizes first and then reads each file through once, so a Pack is
 * handed out only after both have passed. Later reads share one archive handle and take turns at
 * it through the pack's lock. OpenPack does the checking on the caller's thread; PackOpening does
 * it on a detached one and is asked with IsDone before Take. The cache functions work on a list of
 * folders in which the last one added is preferred.
 */
#include "engine/machine/packs.h"

#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <thread>

#include "engine/base/log.h"
#include "engine/machine/files.h"

namespace engine {
namespace {

// Far above what the app's packs have, far below what would fill a phone's memory.
constexpr zip_int64_t kMostFiles = 20'000;
// 256 MiB. A compressed file above it makes the pack unusable, while a stored one may be larger,
// as Open can read that piece by piece.
constexpr std::uint64_t kLargestFile = 256u << 20;  // that has to be in memory whole; films need not
constexpr std::uint64_t kLargestPack = 1024u << 20;

// Carries the reason from any check in ReadPack to the handler at its end. Only this type is
// caught there; other exceptions pass through to the caller.
struct PackFault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path comes back.
std::string FileNameOf(const std::string& path) { return path.substr(path.rfind('/') + 1); }

std::vector<std::string> g_cacheFolders;  // the newest last

// Falls back to "packs" when no folder was chosen, so the list is never empty and back() may be
// used on it.
const std::vector<std::string>& CacheFolders() {
  if (g_cacheFolders.empty()) UsePackCache("packs");
  return g_cacheFolders;
}

// Both parts become path segments, as in "packs/bees/3.pack", so each must be a safe name. Throws
// otherwise: callers with unchecked input test the names first, as IsPackCached does.
std::string FileIn(const std::string& folder, const std::string& name, const std::string& version) {
  if (!IsSafeName(name) || !IsSafeName(version))
    throw std::invalid_argument("\"" + name + "\", version \"" + version + "\", is no name for a pack");
  return DataPath(folder + "/" + name + "/" + version + ".pack");
}

// Nothing else: the folder may hold more than packs, and a newer one may be on its way.
void DeletePacks(const std::string& folder, const std::string& name) {
  const std::string versions = folder + "/" + name;
  for (const auto& file : ListData(versions))
    if (file.ends_with(".pack")) DeleteData(versions + "/" + file);
}

}  // namespace

// Says in `error` what is wrong, so that it can work on any thread.
PackRef ReadPack(const std::string& name, const std::string& fullPath, std::string& error,
                 const std::atomic<bool>& isWanted) try {
  std::shared_ptr<Pack> pack(new Pack);
  pack->name_ = name;
  int code = 0;
  pack->archive_ = zip_open(fullPath.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &code);
  if (!pack->archive_) {
    zip_error_t why;
    zip_error_init_with_code(&why, code);
    const std::string text = zip_error_strerror(&why);
    zip_error_fini(&why);
    throw PackFault(text);
  }
  const zip_int64_t count = zip_get_num_entries(pack->archive_, 0);
  if (count > kMostFiles) throw PackFault("it holds too many files");

  // Names and sizes first: only an archive that is harmless is unpacked to be checked.
  std::vector<std::pair<std::uint64_t, std::uint64_t>> toRead;  // place, size
  std::uint64_t total = 0;
  for (zip_int64_t i = 0; i < count; ++i) {
    zip_stat_t entry;
    if (zip_stat_index(pack->archive_, i, 0, &entry) != 0) throw PackFault("its list of files is damaged");
    constexpr auto kNeeded = ZIP_STAT_NAME | ZIP_STAT_SIZE | ZIP_STAT_COMP_METHOD;
    // libzip marks in `valid` which fields it has filled in; without these three the checks below
    // would judge by unset values.
    if ((entry.valid & kNeeded) != kNeeded) throw PackFault("its list of files is damaged");
    std::string path = entry.name;
    const bool isFolder = path.ends_with('/');
    // A folder's name is checked like a file's, but it gets no entry in places_ and so can't be
    // read or opened.
    if (isFolder) path.pop_back();
    if (!IsSafePath(path)) throw PackFault("it holds a file with the name \"" + std::string(entry.name) + "\"");
    if (isFolder) continue;
    if (!pack->places_.emplace(path, i).second) throw PackFault("it holds \"" + path + "\" twice");
    total += entry.size;
    const bool isTooLarge = entry.size > kLargestFile && entry.comp_method != ZIP_CM_STORE;
    if (isTooLarge || total > kLargestPack) throw PackFault("\"" + path + "\" is too large");
    toRead.emplace_back(i, entry.size);
  }
  for (const auto& [path, place] : pack->places_) pack->files_.push_back(path);
  for (const auto& [place, size] : toRead) {
    const bool isWhole = pack->IsWhole(place, size, isWanted);
    // Asked before the result is looked at: a check that was broken off also comes back as not
    // whole, but that is no damage. `error` stays empty then.
    if (!isWanted) return nullptr;
    if (!isWhole) throw PackFault("\"" + std::string(zip_get_name(pack->archive_, place, 0)) + "\" in it is damaged");
  }
  return pack;
} catch (const PackFault& fault) {
  error = "The pack " + fullPath + " can't be used: " + fault.what();
  return nullptr;
}

Pack::~Pack() {
  // The archive was opened for reading only, so it is closed without writing anything. It is null
  // when zip_open failed.
  if (archive_) zip_discard(archive_);
}

std::optional<std::string> Pack::Read(const std::string& path) const {
  const auto place = places_.find(path);
  if (place == places_.end()) return std::nullopt;
  std::lock_guard guard(lock_);
  zip_stat_t entry;
  // The size counts here as well: a stored file of 300 MiB passes ReadPack, but is refused here
  // and has to go through Open.
  const bool isReadable = zip_stat_index(archive_, place->second, 0, &entry) == 0 && entry.size <= kLargestFile;
  auto bytes = isReadable ? ReadPlace(place->second, entry.size) : std::nullopt;
  if (!bytes) LogError("\"" + path + "\" in the pack " + name_ + " can't be read any more");
  return bytes;
}

// One that is not compressed. The archive serves one reader at a time, and any number of these.
class Pack::StoredFile : public Bytes {
 public:
  StoredFile(std::shared_ptr<const Pack> pack, zip_file_t* file, std::uint64_t size)
      : pack_(std::move(pack)), file_(file), size_(size) {}
  ~StoredFile() override {
    // Closing touches the shared archive, so it needs the lock too. pack_ is released only after
    // this body, so the mutex and the archive still exist here.
    std::lock_guard guard(pack_->lock_);
    zip_fclose(file_);
  }
  std::uint64_t Size() const override { return size_; }
  std::size_t Read(std::uint64_t from, void* into, std::size_t most) const override {
    std::lock_guard guard(pack_->lock_);
    // Reading on from where the last read ended needs no seek. libzip can seek only in entries
    // that are not compressed, which Open makes sure of.
    if (from >= size_ || (from != at_ && zip_fseek(file_, static_cast<zip_int64_t>(from), SEEK_SET) != 0)) return 0;
    const zip_int64_t got = zip_fread(file_, into, most);
    at_ = from + static_cast<std::uint64_t>(std::max<zip_int64_t>(got, 0));
    return static_cast<std::size_t>(at_ - from);
  }

 private:
  const std::shared_ptr<const Pack> pack_;
  zip_file_t* const file_;
  const std::uint64_t size_;
  mutable std::uint64_t at_ = 0;
};

BytesRef Pack::Open(const std::string& path) const {
  const auto place = places_.find(path);
  if (place == places_.end()) return nullptr;
  {
    // The braces end the lock before Read below, which takes the same one. A compressed file, or
    // one that fails to open here, goes that way into memory.
    std::lock_guard guard(lock_);
    zip_stat_t entry;
    if (zip_stat_index(archive_, place->second, 0, &entry) == 0 && entry.comp_method == ZIP_CM_STORE)
      if (zip_file_t* file = zip_fopen_index(archive_, place->second, 0))
        return std::make_shared<StoredFile>(shared_from_this(), file, entry.size);
  }
  auto bytes = Read(path);
  return bytes ? InMemory(std::move(*bytes)) : nullptr;
}

// The checksum is compared when the end is reached, so this goes on until there is nothing more.
bool Pack::IsWhole(std::uint64_t place, std::uint64_t size, const std::atomic<bool>& isWanted) const {
  zip_file_t* file = zip_fopen_index(archive_, place, 0);
  if (!file) return false;
  // One piece of 64 KiB is used again and again, so checking a large film takes no more memory
  // than a small file.
  std::vector<char> piece(1 << 16);
  std::uint64_t got = 0;
  zip_int64_t step = 0;
  while (isWanted && got <= size && (step = zip_fread(file, piece.data(), piece.size())) > 0) got += step;
  zip_fclose(file);
  return step == 0 && got == size;
}

// Here, too: one more byte is asked for than there is.
std::optional<std::string> Pack::ReadPlace(std::uint64_t place, std::uint64_t size) const {
  zip_file_t* file = zip_fopen_index(archive_, place, 0);
  if (!file) return std::nullopt;
  // For a size of 3 there is room for 4: the first read brings 3 bytes, the second asks for 1 and
  // must get 0. A fourth byte or an error leaves step other than 0, and the file is refused.
  std::string bytes(size + 1, '\0');
  std::uint64_t got = 0;
  zip_int64_t step = 0;
  while (got <= size && (step = zip_fread(file, bytes.data() + got, bytes.size() - got)) > 0) got += step;
  zip_fclose(file);
  if (step != 0 || got != size) return std::nullopt;
  bytes.resize(size);
  return bytes;
}

std::string Pack::Find(const std::string& name, const std::string& ending) const {
  for (const auto& path : files_) {
    const std::string file = FileNameOf(path);
    // Only the last dot counts: "bees/part.one.mp4" is found as "part.one". The folder plays no
    // part, and the first match in files_ wins.
    if (file.substr(0, file.rfind('.')) == name && path.ends_with(ending)) return path;
  }
  return "";
}

std::vector<std::string> Pack::Scenes() const {
  std::vector<std::string> scenes;
  for (const auto& path : files_)
    if (FileNameOf(path) == "scene.json") scenes.push_back(path.substr(0, path.size() - 5));
  // Takes off ".json", so "bees/scene.json" is listed as "bees/scene".
  return scenes;
}

PackRef OpenPack(const std::string& name, const std::string& fullPath) {
  std::string error;
  // `true` becomes a temporary flag that nobody can clear, so this returns only when the whole
  // pack has been checked or a fault was found.
  const auto pack = ReadPack(name, fullPath, error, true);
  if (!pack) LogError(error);
  return pack;
}

// Whoever opens a pack may leave at any moment: nobody waits for the thread, which gives up at once.
static std::vector<const PackOpening*> g_openings;

PackOpening::PackOpening(std::string name, std::string fullPath) : opened_(std::make_shared<Opened>()) {
  // The thread holds its own names and a share of Opened, and never `this`, so the PackOpening may
  // be gone before it ends. isDone is set last, when pack and error are already filled in.
  std::thread([name = std::move(name), fullPath = std::move(fullPath), opened = opened_] {
    opened->pack = ReadPack(name, fullPath, opened->error, opened->isWanted);
    opened->isDone = true;
  }).detach();
  g_openings.push_back(this);
}

PackOpening::~PackOpening() {
  // ReadPack looks at this flag between pieces, so the thread stops early and its share of Opened
  // goes with it.
  opened_->isWanted = false;
  std::erase(g_openings, this);
}

bool PackOpening::IsAnyUnderWay() {
  return std::ranges::any_of(g_openings, [](const PackOpening* one) { return !one->IsDone(); });
}

bool PackOpening::IsDone() const { return opened_->isDone; }

// Only after IsDone, as the thread writes both fields until then. The pack is moved out, so it can
// be taken once.
PackRef PackOpening::Take() {
  if (!opened_->pack) LogError(opened_->error);
  return std::move(opened_->pack);
}

void UsePackCache(const std::string& folder) {
  // A folder already in the list moves to the end instead of standing there twice: "a", "b" and
  // then "a" again gives "b", "a".
  std::erase(g_cacheFolders, folder);
  g_cacheFolders.push_back(folder);
  MakeDataFolder(folder);
}

bool IsPackCacheReady() { return HasData(CacheFolders().back()); }

std::string PackCacheFile(const std::string& name, const std::string& version) {
  const auto& folders = CacheFolders();
  // The newest folder is searched first. If none has the file, the answer is the path in the
  // newest one, so a result does not mean that the file exists.
  for (auto folder = folders.rbegin(); folder != folders.rend(); ++folder)
    if (const std::string file = FileIn(*folder, name, version); HasData(file)) return file;
  return FileIn(folders.back(), name, version);
}

bool IsPackCached(const std::string& name, const std::string& version) {
  // The names are tested first because PackCacheFile throws on unsafe ones; here they simply count
  // as not cached.
  return IsSafeName(name) && IsSafeName(version) && HasData(PackCacheFile(name, version));
}

void ClearCachedPack(const std::string& name) {
  if (!IsSafeName(name)) return;
  for (const auto& folder : CacheFolders()) DeletePacks(folder, name);
}

void ClearPackCache() {
  for (const auto& folder : CacheFolders())
    for (const auto& name : ListData(folder)) DeletePacks(folder, name);
}

}  // namespace engine
