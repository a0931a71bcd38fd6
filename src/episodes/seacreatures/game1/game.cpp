#include "episodes/seacreatures/game1/game.h"

namespace seacreatures::game1 {

static const Registered<GameController> kGameController("seacreatures.game1/GameController");

void GameController::Fields(FieldList& f) {
  RoundsGame::Fields(f);
  f("_iterationController", _iterationController)("_characterView", _characterView);
}

Task<> GameController::StartIteration(Iteration iteration, ClipPtr prompt, bool isLastIteration) {
  return _iterationController->StartIteration(iteration, prompt, isLastIteration);
}

Task<> GameController::CompleteGame() {
  _characterView->PlayFinalAsync();
  co_await _iterationController->HideShelf();
  co_await RoundsGame::CompleteGame();
}

}  // namespace seacreatures::game1
