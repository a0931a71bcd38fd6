// The folders of src/ stand in one order, and each uses only what stands before it.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>

namespace {

const std::vector<std::string> kHouse = {"engine",   "toolkit", "localization", "catalogue", "delivery", "engagement",
                                         "minigame", "parents", "menu",         "shell",     "episodes", "workshop"};
const std::vector<std::string> kEngine = {"base", "machine", "scene", "pictures", "screen", "physics"};
const std::vector<std::string> kToolkit = {"utils", "device", "storage", "sound", "scene", "screen"};

void ExpectStairs(const std::string& house, const std::vector<std::string>& rooms) {
  // The group catches the first folder after the house: with "engine/", an include of
  // "engine/scene/world.h" yields "scene". Lines of any other form are passed over.
  const std::regex include("#include \"" + house + "(\\w+)/.*");
  for (std::size_t room = 0; room < rooms.size(); ++room)
    for (const auto& file : std::filesystem::recursive_directory_iterator("src/" + house + rooms[room])) {
      std::ifstream text(file.path());
      std::smatch found;
      for (std::string line; std::getline(text, line);) {
        if (!std::regex_match(line, found, include)) continue;
        const auto used = std::ranges::find(rooms, found[1].str());
        // A folder may use itself and those listed before it: toolkit (1) may include engine (0),
        // but not menu (8). A name outside the list is let through.
        EXPECT_TRUE(used == rooms.end() || used - rooms.begin() <= static_cast<std::ptrdiff_t>(room))
            << file.path() << " uses a folder that stands above it: " << line;
      }
    }
}

TEST(House, StairsLeadInOneDirection) {
  ExpectStairs("", kHouse);
  // ExpectStairs visits only the listed folders, so a new one in src/ has to fail here until it
  // has a place in the order.
  for (const auto& folder : std::filesystem::directory_iterator("src"))
    if (folder.is_directory())
      EXPECT_TRUE(std::ranges::count(kHouse, folder.path().filename().string())) << folder.path();
  ExpectStairs("engine/", kEngine);
  ExpectStairs("toolkit/", kToolkit);
}

}  // namespace
