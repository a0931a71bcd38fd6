// All games, for tests that play each of them.
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "engine/content.h"

namespace minigame {

// "episodes/ants/game2/scene"
inline std::vector<std::string> AllGames() {
  std::vector<std::string> games;
  std::error_code none;
  const std::filesystem::path content = engine::ContentFolder();
  for (const auto& file : std::filesystem::recursive_directory_iterator(content / "episodes", none))
    if (file.path().filename() == "scene.json")
      games.push_back(file.path().lexically_relative(content).replace_extension());
  std::ranges::sort(games);
  return games;
}

// "ants_game2"
inline std::string NameOfGame(const testing::TestParamInfo<std::string>& game) {
  std::string name = game.param.substr(9, game.param.rfind('/') - 9);
  std::ranges::replace_if(name, [](unsigned char c) { return !std::isalnum(c); }, '_');
  return name;
}

}  // namespace minigame
