// Downloaded texts and pictures, one folder for each section under the data folder.
#pragma once

#include <optional>
#include <string>

#include "engine/pictures/pictures.h"
#include "engine/scene/world.h"
#include "toolkit/storage/app_preferences.h"

namespace toolkit::AppStorage {

inline engine::PerRun<std::string> CdnDomain;  // where pictures are downloaded from
inline void SetDomain(const std::string& domain) { *CdnDomain = domain; }

// File names are stored in lower case. One with a folder in it is refused, for they come from download addresses.
// Saving throws when the file can't be written.
void SaveJSON(AppSection section, const std::string& fileName, const std::string& json);
std::optional<std::string> LoadJSON(AppSection section, const std::string& fileName);  // none when it is not stored
void SaveTexture(AppSection section, const std::string& fileName, const engine::PictureRef& picture);
engine::PictureRef LoadTexture(AppSection section, const std::string& fileName);  // none: not stored, or broken

// The full path. The extension is added whatever the name ends with.
std::string GetPath(AppSection section, const std::string& fileName, const std::string& extension);

}  // namespace toolkit::AppStorage
