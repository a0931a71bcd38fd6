// An octopus has lost her treasures. She shows the shadow of one, and the child finds it on the shelf.
#pragma once

#include "episodes/seacreatures/game1/iteration_controller.h"
#include "minigame/common_game_class.h"

namespace seacreatures::game1 {

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { _iterationController->OnIterationComplete.Add(this, &GameController::NextIteration); }
  Task<> Introduction() override;

  void SetupIterations();  // one for each thing that is asked for
  Task<> NextIteration();
  Task<> CompleteGame();

  GameItems _itemSettings;
  int ItemsCount = 0;  // in each round
  Ref<IterationController> _iterationController;
  Ref<CharacterView> _characterView;
  ClipPtr Intro, Outro, WinSound;

 private:
  std::vector<Iteration> _iterations;
  std::size_t next_ = 0;
};

}  // namespace seacreatures::game1
