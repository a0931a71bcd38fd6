#include "episodes/ants/game2/game.h"

#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace ants::game2 {

static const Registered<GameController> kGameController("ants.game2/GameController");

void GameController::Fields(FieldList& f) {
  f("_mazeGenerationSettings", _mazeGenerationSettings)("_mazeItemSettings", _mazeItemSettings)("_mazeView", _mazeView);
  f("_raycaster", _raycaster)("_gameVoices", _gameVoices)("_tapHint", _tapHint);
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await NextFrame();
  SayInTurn({_gameVoices.Intro, _gameVoices.Task}, [this] { return !_mazeView->IsWhole(); });
  _raycaster->SetOn(false);
  co_await GenerateMaze();
  _raycaster->SetOn(true);
}

Task<> GameController::GenerateMaze() {
  const MazeGenerator generator(_mazeGenerationSettings, _mazeItemSettings);
  co_await _mazeView->InitMaze(generator.GenerateRandomPath(), _tapHint);
}

Task<> GameController::HandleGameCompleted() {
  Celebrate(_mazeView->Ant());  // she walks on to the exit and cheers there
  co_await PlayVoiceOver(_gameVoices.Outro);
  EndGame();
}

}  // namespace ants::game2
