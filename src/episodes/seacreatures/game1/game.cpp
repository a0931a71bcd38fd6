#include "episodes/seacreatures/game1/game.h"

#include "minigame/multi_touch_manager.h"

namespace seacreatures::game1 {

static const Registered<GameController> kGameController("seacreatures.game1/GameController");

void GameController::Fields(FieldList& f) {
  f("_itemSettings", _itemSettings)("ItemsCount", ItemsCount)("_iterationController", _iterationController);
  f("_characterView", _characterView)("Intro", Intro)("Outro", Outro)("WinSound", WinSound);
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await NextFrame();
  SetupIterations();
  PlayVoiceOver(Intro);
  NextIteration();
}

// A wrong thing comes in one round only.
void GameController::SetupIterations() {
  GameItems others = GetIncorrectGameItems(_itemSettings);
  Shuffle(others);
  for (const GameItem& target : GetCorrectGameItems(_itemSettings)) {
    Iteration iteration{{target}};
    for (int i = 1; i < ItemsCount; ++i) {
      iteration.GameItems.push_back(others.back());
      others.pop_back();
    }
    _iterations.push_back(iteration);
  }
  Shuffle(_iterations);
}

Task<> GameController::NextIteration() {
  const std::size_t index = next_++;
  if (index < _iterations.size())
    co_await _iterationController->StartIteration(_iterations[index], index, index + 1 == _iterations.size());
  else
    co_await CompleteGame();
}

Task<> GameController::CompleteGame() {
  _characterView->PlayFinalAsync();
  co_await _iterationController->HideShelf();
  co_await PlaySoundEffectAsync(WinSound);
  co_await PlayVoiceOver(Outro);
  MultiTouchManager::EnableMultiTouches(false);
  EndGame();
}

}  // namespace seacreatures::game1
