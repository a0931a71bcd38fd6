/*
 * Turns values into files and back: JSON is written as Base64 text behind a byte order mark, and
 * loading undoes these steps in reverse. Save and Load check the key before they build a path from
 * it, and turn exceptions into log entries. The constructor lets its own reach the caller.
 */
#include "workshop/file_storage.h"

#include <filesystem>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "toolkit/utils/base64.h"

namespace workshop {
namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

std::string SafePath(const std::string& folder, const std::string& key) {
  if (!engine::IsSafeName(key)) throw std::invalid_argument("this is no file name: " + key);
  return folder + "/" + key;
}

}  // namespace

FileStorage::FileStorage(const std::string& fileKey) {
  if (!engine::IsSafeName(fileKey)) throw std::invalid_argument("this is no folder name: " + fileKey);
  _path = engine::DataPath(fileKey);
  std::filesystem::create_directories(_path);
}

void FileStorage::Save(const std::string& folder, const std::string& key, const std::function<engine::Json()>& write) {
  try {
    const std::string path = SafePath(folder, key);
    // Runs before the file is touched, so a conversion that throws leaves the old file as it was.
    const engine::Json json = write();
    if (json.IsNull() && std::filesystem::exists(path)) std::filesystem::remove(path);
    else if (!engine::ReplaceFile(path, std::string(kByteOrderMark) + toolkit::ToBase64(json.Write())))
      throw std::runtime_error("can't write " + path);
  } catch (const std::exception& e) {
    engine::LogError(e.what());
  }
}

bool FileStorage::Load(const std::string& folder, const std::string& key,
                       const std::function<void(const engine::Json&)>& read) {
  try {
    const std::string path = SafePath(folder, key);
    if (!std::filesystem::exists(path)) {
      engine::LogWarning("File " + path + " does not exist.");
      return false;
    }
    const auto text = engine::ReadWholeFile(path);
    if (!text) throw std::runtime_error("can't read " + path);
    std::string_view coded = *text;
    // The mark is no part of the Base64 text and has to go before decoding; a file without one
    // loads as well.
    if (coded.starts_with(kByteOrderMark)) coded.remove_prefix(kByteOrderMark.size());
    const auto json = toolkit::FromBase64(coded);
    if (!json) throw std::runtime_error("this is no Base64 text: " + path);
    // This may throw with the value half filled. The false returned below then makes LoadAsync
    // yield T{} instead.
    read(engine::Json::Parse(*json, path));
    return true;
  } catch (const std::exception& e) {
    engine::LogError(e.what());
    return false;
  }
}

// Takes its strings by value, because a coroutine may outlive the caller's. An unfit key gives
// false here, not an exception.
engine::Task<bool> FileStorage::Exists(std::string folder, std::string key) {
  co_return engine::IsSafeName(key) && std::filesystem::exists(folder + "/" + key);
}

}  // namespace workshop
