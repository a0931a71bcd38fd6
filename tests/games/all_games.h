// All games, for tests that play each of them.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <regex>
#include <string>
#include <vector>

#include "engine/machine/content.h"
#include "engine/scene/scene.h"
#include "play_test.h"

namespace minigame {

// A build may leave episodes out: then nobody knows what their scenes are made of.
inline bool IsBuilt(const std::filesystem::path& scene) {
  std::ifstream file(scene);
  const std::string text(std::istreambuf_iterator<char>(file), {});
  const std::regex own("\"(\\w+\\.game\\d+/\\w+)\"");
  return std::any_of(std::sregex_iterator(text.begin(), text.end(), own), {},
                     [](const std::smatch& component) { return engine::FindComponentType(component[1].str()); });
}

// "episodes/ants/game2/scene"
inline std::vector<std::string> AllGames() {
  std::vector<std::string> games;
  std::error_code none;
  const std::filesystem::path content = engine::ContentFolder();
  for (const auto& file : std::filesystem::recursive_directory_iterator(content / "episodes", none))
    if (file.path().filename() == "scene.json" && IsBuilt(file.path()))
      games.push_back(file.path().lexically_relative(content).replace_extension());
  std::ranges::sort(games);
  return games;
}

// From here on the game of this scene speaks German. The examples know one language only.
inline void SpeakGerman(PlayTest& test, const std::string& scene) {
  const auto episode = scene.find('/') + 1, game = scene.find("/game");
  if (scene.find("/examples/") != scene.npos) return;
  test.Speak("de", scene.substr(episode, game - episode), std::stoi(scene.substr(game + 5)));
}

// "ants_game2"
inline std::string NameOfGame(const testing::TestParamInfo<std::string>& game) {
  std::string name = game.param.substr(9, game.param.rfind('/') - 9);
  std::ranges::replace_if(name, [](unsigned char c) { return !std::isalnum(c); }, '_');
  return name;
}

}  // namespace minigame
