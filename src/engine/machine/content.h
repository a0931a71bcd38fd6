// Finds what the app ships by its path, such as "pictures/park.svg": first in the packs that are mounted, the newest
// first, then in the folder that the content build made. Paths that lead out of there find nothing.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/json.h"
#include "engine/machine/bytes.h"

namespace engine {

class Pack;

void SetContentFolder(std::string folder);
const std::string& ContentFolder();

bool HasContent(const std::string& path);
std::optional<std::string> ReadContent(const std::string& path);  // the whole file, none when nobody has it
BytesRef OpenContent(const std::string& path);                    // the same file, to be read piece by piece
Json ReadContentAsJson(const std::string& path);                  // throws a JsonError when nobody has it

void MountPack(std::shared_ptr<const Pack> pack);  // again: becomes the newest
void UnmountPack(const std::shared_ptr<const Pack>& pack);
std::vector<std::shared_ptr<const Pack>> MountedPacks();  // the newest first

}  // namespace engine
