/*
 * Leads through _gameStages in their order. ChangeStageAsync takes the stage that was finished,
 * plays its closing voice and starts the one after it; null starts the first. After the last one
 * the game ends.
 */
#include "episodes/ants/game1/game.h"

#include <algorithm>

#include "minigame/multi_touch_manager.h"

namespace ants::game1 {

static const Registered<GameController> kGameController("ants.game1/GameController");

void GameController::Fields(FieldList& f) {
  f("_gameStages", _gameStages)("_gameVoices", _gameVoices)("_gameSounds", _gameSounds);
  f("_cameraSettings", _cameraSettings)("_raycaster", _raycaster)("_tapHint", _tapHint);
}

void GameController::StartGame() {
  for (const auto& stage : _gameStages) stage->OnStageCompleted.Add(this, &GameController::OnStageCompleted);
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  _raycaster->SetOn(false);
  co_await Seconds(_cameraSettings.StartDelay);
  // Not awaited here, so the first stage can start while the voice speaks; ChangeStageAsync waits
  // for it before the first task is told.
  _introPlayingTask = PlayVoiceOver(_gameVoices.Intro);
  ChangeStageAsync(nullptr);
}

Task<> GameController::ChangeStageAsync(Ref<GameStage> currentStage) {
  std::size_t next = 0;
  if (currentStage) {
    if (currentStage == _gameStages.back()) Celebrate();
    next = static_cast<std::size_t>(std::ranges::find(_gameStages, currentStage) - _gameStages.begin());
    // The finished stage's index picks the voice and then moves on: after the last of three, 2
    // becomes 3, which is the size and ends the game.
    co_await PlayVoiceOver(_gameVoices.EndStage.at(next++));
  }
  if (next == _gameStages.size()) {
    HandleGameCompleted();
    co_return;
  }
  const Ref<GameStage> stage = _gameStages[next];
  co_await stage->StartAsync(next, _raycaster, _cameraSettings, _gameSounds, _tapHint);
  if (next == 0) co_await _introPlayingTask;
  if (stage->IsOpen()) PlayVoiceOver(_gameVoices.TaskStage.at(next));  // a fast child has finished it already
}

void GameController::HandleGameCompleted() {
  StopAllSounds();  // the ants may still be walking
  EndGame();
}

}  // namespace ants::game1
