/*
 * Keeps JSON values in files, one for each key in a folder, written as Base64 behind a byte order
 * mark. Save asks its callback for the value and replaces the file; Load undoes the same steps in
 * reverse and hands the value to its callback. Both turn exceptions into log entries, so callers
 * of Save learn of a failure only from the log, and callers of Load also from the result.
 */
#include "toolkit/utils/file_storage.h"

#include <openssl/evp.h>

#include <filesystem>
#include <stdexcept>

#include "engine/files.h"
#include "engine/log.h"

namespace toolkit {
namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

std::string ToBase64(const std::string& bytes) {
  // Room for the closing zero that EVP_EncodeBlock writes; the resize to the returned length cuts
  // it off again.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(static_cast<std::size_t>(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                                       reinterpret_cast<const unsigned char*>(bytes.data()),
                                                       static_cast<int>(bytes.size()))));
  return text;
}

std::string FromBase64(std::string_view text) {
  std::string bytes(text.size() / 4 * 3, '\0');
  const int length =
      EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                      reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
  // Thrown rather than returned, so that Load's catch logs it and answers false.
  if (length < 0) throw std::runtime_error("this is no Base64 text");
  bytes.resize(static_cast<std::size_t>(length));
  for (int i = 0; i < 2 && text.ends_with('='); ++i, text.remove_suffix(1)) bytes.pop_back();  // padding, read as zeros
  return bytes;
}

// Both Save and Load build their path here, inside their try: a key that is no plain file name
// ends in the log, not at the caller.
std::string SafePath(const std::string& folder, const std::string& key) {
  if (!engine::IsSafeName(key)) throw std::invalid_argument("this is no file name: " + key);
  return folder + "/" + key;
}

}  // namespace

// Unlike Save and Load this throws to the caller, both for a bad name and when the folder can't be
// made.
FileStorage::FileStorage(const std::string& fileKey) {
  if (!engine::IsSafeName(fileKey)) throw std::invalid_argument("this is no folder name: " + fileKey);
  _path = engine::DataPath(fileKey);
  std::filesystem::create_directories(_path);
}

void FileStorage::Save(const std::string& folder, const std::string& key, const std::function<engine::Json()>& write) {
  try {
    const std::string path = SafePath(folder, key);
    // The value is made before the file is touched: if the callback throws, what was stored before
    // stays.
    const engine::Json json = write();
    // A null value for a key that has a file means that the file goes.
    if (json.IsNull() && std::filesystem::exists(path))
      std::filesystem::remove(path);
    else if (!engine::ReplaceFile(path, std::string(kByteOrderMark) + ToBase64(json.Write())))
      throw std::runtime_error("can't write " + path);
  } catch (const std::exception& e) {
    engine::LogError(e.what());
  }
}

bool FileStorage::Load(const std::string& folder, const std::string& key,
                       const std::function<void(const engine::Json&)>& read) {
  try {
    const std::string path = SafePath(folder, key);
    // A missing file counts as normal, as on a first run: a warning, and the callback is not
    // called.
    if (!std::filesystem::exists(path)) {
      engine::LogWarning("File " + path + " does not exist.");
      return false;
    }
    const auto text = engine::ReadWholeFile(path);
    if (!text) throw std::runtime_error("can't read " + path);
    std::string_view coded = *text;
    // The mark is no Base64 and must go before decoding. Files without it are read just the same.
    if (coded.starts_with(kByteOrderMark)) coded.remove_prefix(kByteOrderMark.size());
    // Runs inside the try, so a standard exception from the callback also makes Load answer false.
    read(engine::Json::Parse(FromBase64(coded), path));
    return true;
  } catch (const std::exception& e) {
    engine::LogError(e.what());
    return false;
  }
}

// Takes its strings by value because a coroutine can outlive the caller's. A bad key is simply
// answered with false, where SafePath would throw.
engine::Task<bool> FileStorage::Exists(std::string folder, std::string key) {
  co_return engine::IsSafeName(key) && std::filesystem::exists(folder + "/" + key);
}

}  // namespace toolkit
