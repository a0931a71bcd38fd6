/*
 * Looks up files by joining their path to one settable folder, and reads them whole.
 */
#include "engine/content.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace engine {
namespace {
std::string g_folder = "build/content";
}

void SetContentFolder(std::string folder) { g_folder = std::move(folder); }
const std::string& ContentFolder() { return g_folder; }

bool HasContent(const std::string& path) {
  // With an error code to fill, the check answers false where it would otherwise throw.
  std::error_code none;
  return std::filesystem::is_regular_file(g_folder + "/" + path, none);
}

std::optional<std::string> ReadContent(const std::string& path) {
  if (!HasContent(path)) return std::nullopt;
  std::ifstream file(g_folder + "/" + path, std::ios::binary);
  if (!file) return std::nullopt;
  return std::string(std::istreambuf_iterator<char>(file), {});
}

}  // namespace engine
