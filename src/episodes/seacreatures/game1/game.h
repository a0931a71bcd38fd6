// An octopus has lost her treasures. She shows the shadow of one, and the child finds it on the shelf.
#pragma once

#include "episodes/seacreatures/game1/iteration_controller.h"

namespace seacreatures::game1 {

class GameController : public RoundsGame {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { _iterationController->OnIterationComplete.Add(this, &GameController::NextIteration); }
  Task<> StartIteration(Iteration iteration, ClipPtr prompt, bool isLastIteration) override;
  Task<> CompleteGame() override;

  Ref<IterationController> _iterationController;
  Ref<CharacterView> _characterView;
};

}  // namespace seacreatures::game1
