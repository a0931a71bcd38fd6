/*
 * Answers for a path from the mounted packs first, the newest leading, and then from the content
 * folder. Having, reading and opening keep to the same order, and a path that IsSafePath refuses
 * counts as absent. Each goes through its own copy of the pack list, so the lock is held only
 * while copying and not while a pack is read.
 */
#include "engine/machine/content.h"

#include <filesystem>
#include <mutex>

#include "engine/machine/files.h"
#include "engine/machine/packs.h"

namespace engine {
namespace {
std::string g_contentFolder = "build/content";
std::vector<PackRef> g_mounted;  // the newest first
std::mutex g_mountLock;          // pictures and sounds may be read on other threads
}  // namespace

void SetContentFolder(std::string folder) { g_contentFolder = std::move(folder); }
const std::string& ContentFolder() { return g_contentFolder; }

bool HasContent(const std::string& path) {
  if (!IsSafePath(path)) return false;
  for (const auto& pack : MountedPacks())
    if (pack->Has(path)) return true;
  std::error_code none;
  return std::filesystem::is_regular_file(g_contentFolder + "/" + path, none);
}

std::optional<std::string> ReadContent(const std::string& path) {
  if (!IsSafePath(path)) return std::nullopt;
  for (const auto& pack : MountedPacks())
    if (pack->Has(path)) return pack->Read(path);
  return ReadWholeFile(g_contentFolder + "/" + path);
}

BytesRef OpenContent(const std::string& path) {
  if (!IsSafePath(path)) return nullptr;
  for (const auto& pack : MountedPacks())
    if (pack->Has(path)) return pack->Open(path);
  return InFile(g_contentFolder + "/" + path);
}

Json ReadContentAsJson(const std::string& path) {
  const auto text = ReadContent(path);
  if (!text) throw JsonError(path + ": there is no such file");
  return Json::Parse(*text, path);
}

void MountPack(PackRef pack) {
  // Taken out first, so that mounting a pack again moves it to the front without listing it twice.
  // This must come before the guard, since UnmountPack takes the same lock.
  UnmountPack(pack);
  std::lock_guard guard(g_mountLock);
  if (pack) g_mounted.insert(g_mounted.begin(), std::move(pack));
}

void UnmountPack(const PackRef& pack) {
  std::lock_guard guard(g_mountLock);
  std::erase(g_mounted, pack);
}

std::vector<PackRef> MountedPacks() {
  std::lock_guard guard(g_mountLock);
  return g_mounted;
}

}  // namespace engine
