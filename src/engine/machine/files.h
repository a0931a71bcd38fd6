// Files that the app keeps between runs: downloads, saved pictures, lists. All lie in one data folder, and no path
// given here leads out of it, wherever its name came from. What goes wrong is one error line and a plain answer.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// By default the app's folder under $XDG_DATA_HOME. Set it before anything is read.
void SetDataFolder(std::string folder);
const std::string& DataFolder();

// Paths are counted from the data folder ("shelf/icon.png"); a full path inside it will do as well.
std::optional<std::string> ReadData(const std::string& path);     // the whole file, none when there is none
bool WriteData(const std::string& path, std::string_view bytes);  // whole or not at all; makes the folders it needs
bool HasData(const std::string& path);
bool DeleteData(const std::string& path);  // a file, or a folder with all that is in it; true when it is gone
bool MakeDataFolder(const std::string& path);
bool HoldDataFolder();  // until the app ends; false when another copy of it does, and would write the same files
std::vector<std::string> ListData(const std::string& folder = "");  // names in order, files and folders
std::string DataPath(const std::string& path);  // the full path; throws when it would lead out of the folder

// Names that come from outside: no empty part, no "." or "..", none of / \ : and no control characters.
bool IsSafeName(std::string_view name);
bool IsSafePath(std::string_view path);  // safe names with "/" between them

// Any file, by its full path. A reader sees the old bytes or the new ones, also after a kill or a loss of power.
std::optional<std::string> ReadWholeFile(const std::string& fullPath);
bool ReplaceFile(const std::string& fullPath, std::string_view bytes);
std::string ProgramFolder();  // in which the running program lies

std::string Sha256(std::string_view bytes);  // in lower-case hexadecimal

}  // namespace engine
