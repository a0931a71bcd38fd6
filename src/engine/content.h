// Finds what the app ships by its path, such as "pictures/park.svg": first in the packs that are open, the newest
// first, then in the folder that the content build made.
#pragma once

#include <optional>
#include <string>

namespace engine {

void SetContentFolder(std::string folder);
const std::string& ContentFolder();

bool HasContent(const std::string& path);
std::optional<std::string> ReadContent(const std::string& path);  // the whole file, none when nobody has it

}  // namespace engine
