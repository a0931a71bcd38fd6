#include "episodes/bees/game1/game.h"

#include "engine/machine/store.h"
#include "minigame/multi_touch_manager.h"

namespace bees::game1 {

static const Registered<GameController> kGameController("bees.game1/GameController");

constexpr const char* s_lab_variant_key = "last_shown_labyrinth";  // preference: its place in the list
constexpr float kIdleVolume = 0.5f;

void GameController::Fields(FieldList& f) {
  f("_labyrinthManagers", _labyrinthManagers)("_agentController", _agentController)("_gameAudio", _gameAudio);
  f("navigationSurface", navigationSurface)("_labyrinthParent", _labyrinthParent);
}

void GameController::StartGame() {
  _agentController->BlockTouches(true);
  _agentController->onArrived.Add(this, &GameController::EndGameAsync);
  InstantiateLabyrinth();
  navigationSurface->Bake();
}

void GameController::InstantiateLabyrinth() {
  const int count = static_cast<int>(_labyrinthManagers.size());
  int index = preferences::Int(s_lab_variant_key, -1) + 1;
  if (index < 0 || index >= count) index = 0;
  preferences::SetInt(s_lab_variant_key, index);
  SceneObject& labyrinth = Copy(_labyrinthManagers[static_cast<std::size_t>(index)]->Object(), _labyrinthParent);
  _agentController->_finishPoint = labyrinth.Get<LabyrinthManager>()->EndPoint->Position();
}

// The friends can be led while it is spoken.
Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  _agentController->BlockTouches(false);
  co_await Seconds(1);
  PlaySoundEffect(_gameAudio->ZafIdleSound, true, kIdleVolume);
  PlaySoundEffect(_gameAudio->BeesIdleSound, true, kIdleVolume);
  if (!_agentController->HasArrived()) PlayVoiceOver(_gameAudio->IntroVO);
}

Task<> GameController::EndGameAsync() {
  _agentController->BlockTouches(true);
  const Task<int> said = PlayVoiceOver(_gameAudio->OutroVO);
  LookCloser(_agentController->_finishPoint.XY() + Vec2{0, 1.7f});
  co_await Seconds(1);
  Celebrate();
  co_await said;
  EndGame();
}

}  // namespace bees::game1
