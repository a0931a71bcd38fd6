/*
 * Joins the queue of ants to the panel of things. One list of wishes feeds both, so whatever an
 * ant wants also comes to the panel. Each thing handed over leads to UpdateControllers, which
 * refills both sides and renews the hint, until the queue reports that nobody is left.
 */
#include "episodes/ants/game3/game.h"

#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace ants::game3 {

static const Registered<GameController> kGameController("ants.game3/GameController");

void GameController::Fields(FieldList& f) {
  f("ItemCount", ItemCount)("_gameVoices", _gameVoices)("_hintManager", _hintManager);
  f("_antsController", _antsController)("_itemsController", _itemsController);
}

void GameController::StartGame() {
  _itemsController->OnStartDrag.Add(&*_hintManager, &HintManager::StopHint);
  _itemsController->OnRelease.Add(this, &GameController::ShowHint);
  _itemsController->OnTaskCompleted.Add(this, &GameController::UpdateControllers);
  _antsController->OnCompleted.Add(this, &GameController::HandleGameCompleted);
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await NextFrame();
  // Not awaited, so the ants arrive while the voice speaks. The condition holds back the task once
  // the game is won.
  SayInTurn({_gameVoices.Intro, _gameVoices.Task}, [this] { return !isCompleted_.Happened(); });
  InitTasks();
  // The queue gets its own copy before UpdateItemsPanel starts to empty the shared list.
  _antsController->Init(*_itemsQueue);
  co_await _antsController->UpdateAntsQueue();
  co_await _itemsController->UpdateItemsPanel(_itemsQueue);
  ShowHint();
}

// Everything comes once before anything comes again.
void GameController::InitTasks() {
  std::vector<ItemDataRef> left;
  for (int i = 0; i < ItemCount; ++i) {
    if (left.empty()) left = _itemsController->_itemsSettings->ItemDatas;
    const auto next = left.begin() + RandomInt(0, static_cast<int>(left.size()) - 1);
    _itemsQueue->push_back(*next);
    // Erased last, since that makes the iterator invalid. With six kinds and eight wishes, the
    // seventh starts a new full set.
    left.erase(next);
  }
}

Task<> GameController::UpdateControllers() {
  _hintManager->StopHint();
  // Both sides fill at the same time, and the hint waits until both are done.
  co_await All(_itemsController->UpdateItemsPanel(_itemsQueue), _antsController->UpdateAntsQueue());
  ShowHint();
}

void GameController::ShowHint() {
  const auto ant = _antsController->GetFirstAnt();
  const auto item = ant ? _itemsController->GetItemByType(ant->ItemData) : nullptr;
  if (item) _hintManager->ChooseToShowDragHint(item->Object(), ant->Point());
}

Task<> GameController::HandleGameCompleted() {
  // A second report ends here, so the outro and the end come once.
  if (!isCompleted_.FirstTime()) co_return;
  _hintManager->StopHint();
  // The voice starts before the party and is awaited after it, so the two overlap and neither is
  // cut short.
  const Task<int> said = PlayVoiceOver(_gameVoices.Outro);
  co_await _antsController->MeetForParty();
  Celebrate();
  co_await said;
  EndGame();
}

}  // namespace ants::game3
