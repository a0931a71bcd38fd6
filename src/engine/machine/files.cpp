#include "engine/machine/files.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/machine/device.h"

namespace engine {
namespace fs = std::filesystem;
namespace {

std::string g_dataFolder;

std::string DefaultFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data && *data == '/') return std::string(data) + "/" + Device().appIdentifier;
  const char* home = std::getenv("HOME");
  return std::string(home && *home ? home : "/tmp") + "/.local/share/" + Device().appIdentifier;
}

// The full path, or none and an error line.
std::optional<std::string> Inside(const std::string& path) {
  try {
    return DataPath(path);
  } catch (const std::invalid_argument& e) {
    LogError(e.what());
    return std::nullopt;
  }
}

bool Failed(const std::string& path, const char* what, const std::string& why) {
  LogError(path + ": could not be " + what + ": " + why);
  return false;
}

bool WriteAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) return false;
    bytes.remove_prefix(static_cast<std::size_t>(written));
  }
  return true;
}

// Makes the new name itself last. Not every file system can, and the file is whole either way.
void SyncFolder(const fs::path& folder) {
  const int handle = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0) return;
  ::fsync(handle);
  ::close(handle);
}

}  // namespace

void SetDataFolder(std::string folder) {
  while (folder.size() > 1 && folder.back() == '/') folder.pop_back();
  g_dataFolder = std::move(folder);
}

const std::string& DataFolder() {
  if (g_dataFolder.empty()) g_dataFolder = DefaultFolder();
  return g_dataFolder;
}

bool IsSafeName(std::string_view name) {
  if (name.empty() || name == "." || name == "..") return false;
  return std::none_of(name.begin(), name.end(),
                      [](unsigned char c) { return c < 0x20 || c == 0x7f || c == '/' || c == '\\' || c == ':'; });
}

bool IsSafePath(std::string_view path) {
  for (;;) {
    const auto slash = path.find('/');
    if (!IsSafeName(path.substr(0, slash))) return false;
    if (slash == std::string_view::npos) return true;
    path.remove_prefix(slash + 1);
  }
}

std::string DataPath(const std::string& path) {
  const std::string& folder = DataFolder();
  if (path.empty() || path == folder) return folder;
  const bool full = path.starts_with(folder + "/");
  const std::string inside = full ? path.substr(folder.size() + 1) : path;
  if (!IsSafePath(inside)) throw std::invalid_argument("\"" + path + "\" is no path in the data folder");
  return folder + "/" + inside;
}

std::optional<std::string> ReadData(const std::string& path) {
  const auto full = Inside(path);
  return full ? ReadWholeFile(*full) : std::nullopt;
}

bool WriteData(const std::string& path, std::string_view bytes) {
  const auto full = Inside(path);
  return full && ReplaceFile(*full, bytes);
}

bool HasData(const std::string& path) {
  const auto full = Inside(path);
  std::error_code none;
  return full && fs::exists(*full, none);
}

bool DeleteData(const std::string& path) {
  const auto full = Inside(path);
  if (!full) return false;
  std::error_code error;
  fs::remove_all(*full, error);
  return error ? Failed(*full, "deleted", error.message()) : true;
}

bool MakeDataFolder(const std::string& path) {
  const auto full = Inside(path);
  if (!full) return false;
  std::error_code error;
  fs::create_directories(*full, error);
  return error ? Failed(*full, "made", error.message()) : true;
}

bool HoldDataFolder() {
  std::error_code none;  // a folder that can't be written needs no protection
  fs::create_directories(DataFolder(), none);
  const int lock = ::open((DataFolder() + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (lock < 0 || ::flock(lock, LOCK_EX | LOCK_NB) == 0) return true;  // the system lets go of it, also after a kill
  const bool isHeld = errno == EWOULDBLOCK;
  ::close(lock);
  return !isHeld;
}

std::vector<std::string> ListData(const std::string& folder) {
  std::vector<std::string> names;
  const auto full = Inside(folder);
  if (!full) return names;
  std::error_code error;
  for (fs::directory_iterator at(*full, error), end; !error && at != end; at.increment(error))
    names.push_back(at->path().filename().string());
  std::sort(names.begin(), names.end());
  return names;
}

std::string Sha256(std::string_view bytes) {
  unsigned char sum[EVP_MAX_MD_SIZE];
  unsigned length = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), sum, &length, EVP_sha256(), nullptr))
    throw std::runtime_error("This system can't make checksums");
  std::string text;
  for (unsigned i = 0; i < length; ++i) {
    text += "0123456789abcdef"[sum[i] >> 4];
    text += "0123456789abcdef"[sum[i] & 15];
  }
  return text;
}

std::optional<std::string> ReadWholeFile(const std::string& fullPath) {
  std::error_code none;
  if (!fs::is_regular_file(fullPath, none)) return std::nullopt;
  std::ifstream file(fullPath, std::ios::binary | std::ios::ate);
  if (!file) return std::nullopt;
  std::string bytes(static_cast<std::size_t>(file.tellg()), '\0');
  file.seekg(0);
  if (!file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return std::nullopt;
  return bytes;
}

// The order matters: the new bytes are safe on the disk before they take the old ones' name.
bool ReplaceFile(const std::string& fullPath, std::string_view bytes) {
  const fs::path folder = fs::path(fullPath).parent_path();
  std::error_code error;
  if (!folder.empty()) fs::create_directories(folder, error);
  const std::string beside = fullPath + ".tmp";
  const int file = ::open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return Failed(fullPath, "written", std::strerror(errno));
  bool good = WriteAll(file, bytes) && ::fsync(file) == 0;
  int why = errno;
  if (::close(file) != 0 && good) good = false, why = errno;
  if (good && ::rename(beside.c_str(), fullPath.c_str()) != 0) good = false, why = errno;
  if (!good) {
    ::unlink(beside.c_str());
    return Failed(fullPath, "written", std::strerror(why));
  }
  SyncFolder(folder);
  return true;
}

std::string ProgramFolder() {
  std::error_code none;
  return fs::read_symlink("/proc/self/exe", none).parent_path();
}

}  // namespace engine
