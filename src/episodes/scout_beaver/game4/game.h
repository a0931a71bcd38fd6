// A meal in the forest: first wood is sawn for the fire, then vegetables go onto a stick.
#pragma once

#include "minigame/common_game_class.h"

namespace scout_beaver::game4 {
using namespace minigame;

// The two parts follow each other by themselves; the last one tells when all is done.
class ScoutBeaver4GameController : public CommonGameClass {
 public:
  void StartGame() override {}
  Task<> Introduction() override;
  void HandleGameCompleted();
};

}  // namespace scout_beaver::game4
