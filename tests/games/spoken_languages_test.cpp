// A child who hears a game in its own language hears all of it: no line is missing, none is left from an older game.
#include <algorithm>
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

std::map<std::string, fs::path> VoicePacks() {  // by name: "ants_game1_german.audio"
  std::map<std::string, fs::path> packs;
  for (const auto& file : fs::recursive_directory_iterator("build/server"))
    if (file.path().extension() == ".audio") packs[file.path().filename()] = file.path();
  return packs;
}

TEST_F(SpokenLanguages, HaveExactlyTheLinesOfTheBuiltInVoices) {
  auto packs = VoicePacks();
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

// Where a game goes on without waiting, whoever has more to say is interrupted.
TEST_F(SpokenLanguages, FitBetweenTwoMoments) {
  struct Line {
    std::string game, name;
    double seconds;
  };
  const Line lines[] = {
      {"autumn/game1", "round_1_final", 2.4},
      {"autumn/game1", "round_2_final", 2.4},
      {"cheater/game1", "right-1", 0.9},
      {"cheater/game1", "right-2", 0.9},
      {"cheater/game1", "right-3", 0.9},
      {"cheater/game2", "outro", 3.5},
      {"friendsday/game1", "balloon-found", 2.4},
      {"friendsday/game1", "cake-found", 2.4},
      {"friendsday/game1", "gift-found", 2.4},
      {"friendsday/game1", "popper-found", 2.4},
      {"friendsday/game3", "third", 2},
      {"imagination/game2", "elephant", 1.1},
      {"imagination/game2", "giraffe", 1.1},
      {"imagination/game2", "turtle", 1.1},
      {"imagination/game2", "snail", 1.1},
      {"imagination/game2", "rabbit", 1.1},
      {"imagination/game2", "monkey", 1.1},
      {"imagination/game2", "dog", 1.1},
      {"imagination/game2", "mouse", 1.1},
      {"night/game1", "good-night", 4},
      {"pillow/game2", "praise-5", 2},
      {"sharing/game1", "third", 3.3},
      {"time/game1", "boots", 2.3},
      {"time/game2", "again", 3},
      {"time/game2", "third", 2.3},
      {"woodwork/game2", "outro", 3},
      {"dark/game1", "compliment", 4.5},
      {"dark/game2", "outro", 4},
      {"emotions/game2", "compliment", 3.6},
  };
  const auto packs = VoicePacks();
  for (const auto& [game, name, seconds] : lines) {
    const std::string path = "episodes/" + game + "/voices/" + name + ".ogg";
    EXPECT_LE(Clip(name, ReadContent(path).value()).Seconds(), seconds) << path;
    std::string packsOfGame = game + "_";
    std::ranges::replace(packsOfGame, '/', '_');
    for (const auto& [packName, file] : packs) {
      if (!packName.starts_with(packsOfGame)) continue;
      if (const auto clip = OpenPack(packName, file)->Read(path))
        EXPECT_LE(Clip(name, *clip).Seconds(), seconds) << packName << ": " << name;
    }
  }
}

}  // namespace
}  // namespace minigame
