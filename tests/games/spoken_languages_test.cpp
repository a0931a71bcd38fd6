// A child who hears a game in its own language hears all of it: no line is missing, none is left from an older game.
#include <filesystem>
#include <set>

#include "engine/machine/content.h"
#include "engine/machine/packs.h"
#include "engine/scene/fields.h"
#include "localization/localization_data.h"
#include "play_test.h"

namespace minigame {
namespace {

namespace fs = std::filesystem;

class SpokenLanguages : public PlayTest {};

TEST_F(SpokenLanguages, HaveExactlyTheLinesOfTheBuiltInVoices) {
  std::map<std::string, fs::path> packs;
  for (const auto& file : fs::recursive_directory_iterator("build/server"))
    if (file.path().extension() == ".audio") packs[file.path().filename()] = file.path();
  std::set<std::string> languages;
  const auto offered = LoadData<localization::AvailableLocalizations>("settings/available-localizations");
  for (const auto& language : offered->LocalizationsList) languages.insert(language.LocalizationID);
  languages.erase("english");  // comes with the app
  ASSERT_FALSE(languages.empty());

  int games = 0;
  const fs::path content = ContentFolder();
  for (const auto& folder : fs::recursive_directory_iterator(content / "episodes")) {
    const fs::path gameFolder = folder.path().parent_path();
    const std::string game = gameFolder.filename(), episode = gameFolder.parent_path().filename();
    if (folder.path().filename() != "voices" || !game.starts_with("game")) continue;
    if (episode == "examples") continue;  // for who writes a new game: no child hears them
    ++games;
    std::set<std::string> builtIn;
    for (const auto& line : fs::directory_iterator(folder)) builtIn.insert(line.path().lexically_relative(content));
    for (const std::string& language : languages) {
      const std::string name = episode + "_" + game + "_" + language + ".audio";
      SCOPED_TRACE(name);
      const PackRef pack = packs.contains(name) ? OpenPack(name, packs[name]) : nullptr;
      EXPECT_TRUE(pack);
      if (pack) EXPECT_EQ(std::set<std::string>(pack->Files().begin(), pack->Files().end()), builtIn);
    }
  }
  EXPECT_GT(games, 0);
}

}  // namespace
}  // namespace minigame
