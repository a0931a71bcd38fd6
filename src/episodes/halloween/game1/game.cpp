#include "episodes/halloween/game1/game.h"

#include "engine/base/log.h"
#include "minigame/multi_touch_manager.h"

namespace halloween::game1 {

static const Registered<GameController> kGameController("halloween.game1/GameController");
static const Registered<DragAndDropHandler> kDragAndDropHandler("halloween.game1/DragAndDropHandler");

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  return NewGame();
}

Task<> GameController::NewGame() {
  _dragAndDropHandler->BlockTouch(true);
  co_await PlayVoiceOver(_gameAudio->IntroVO);
  PlayVoiceOver(_gameAudio->TaskVO);

  CommonShelfController::Items items;
  DragAndDropBase::Slots slots;
  for (std::size_t i = 0; i < _items.size(); ++i) {
    GameItem& one = _items[i];
    one._item->finalScaleValue = one._slot->Scale().x;
    one._item->finalTransform = one._slot;
    one.SetupSlot();
    one._item->actionWhenPlaced = {this,
                                   [=, this] { _items[i].OnItemFinalPositionReached(_items[i]._item->Object()); }};
    items.push_back(one._item);
    slots.push_back(one._slot);
  }
  co_await _shelf->ShowShelf();
  co_await Run(_shelf->LoadRollInItems(items, true));
  _dragAndDropHandler->UpdateSlotList(slots);
  _dragAndDropHandler->BlockTouch(false);
  StartHint();
}

// ---- a thing is held

GameItem& GameController::Of(Ref<CommonDraggableElement> item) {
  return _items.at(static_cast<std::size_t>(item->Object().SiblingIndex()));
}

void GameController::HighliteSlot(Ref<CommonDraggableElement> item) {
  _currentHighliteItemIndex = item->Object().SiblingIndex();
  Of(item).HighliteSlot();
}

void GameController::StopHighlite() { _items.at(static_cast<std::size_t>(_currentHighliteItemIndex)).StopHighlite(); }

void GameController::StopHint() {
  Log("HINT STOPPED");
  _hintManager->StopHint();
}

// ---- a thing comes to its place

void GameController::OnItemPlacedCorrectly(Ref<CommonDraggableElement> item) {
  Of(item).DisableHighlite();
  Of(item).EnableShadow();
  _shelf->RemoveItemFromShelf(item);
  CheckForCompletion();
}

void GameController::CheckForCompletion() {
  Log("CHECK FOR COMPLETE");
  if (++_completedItems == static_cast<int>(_items.size())) {
    StopHint();
    HandleGameCompleted();
  } else {
    Log("START HINT");
    StartHint();
  }
}

Task<> GameController::HandleGameCompleted() {
  _shelf->HideShelf();
  _dragAndDropHandler->BlockTouch(true);
  PlaySoundEffect(_gameAudio->GameWinSFX);
  Celebrate();
  co_await PlayVoiceOver(_gameAudio->OutroVO);
  EndGame();
}

// ---- the child's hand

void DragAndDropHandler::CustomActionWhenPointerDown() {
  _gameContoller->HighliteSlot(touchedDraggableElement);
  _gameContoller->StopHint();
}
void DragAndDropHandler::CustomActionWhenPointerUp() { _gameContoller->StopHighlite(); }
void DragAndDropHandler::CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement>) {
  _gameContoller->StartHint();
}
void DragAndDropHandler::CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject>) {
  _gameContoller->OnItemPlacedCorrectly(itemToPlace);
}

// ---- from the scene

void DragAndDropHandler::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("_gameContoller", _gameContoller);
}
void GameAudio::Fields(FieldList& f) {
  f("IntroVO", IntroVO)("OutroVO", OutroVO)("TaskVO", TaskVO)("GameWinSFX", GameWinSFX);
}
void GameController::Fields(FieldList& f) {
  f("_dragAndDropHandler", _dragAndDropHandler)("_shelf", _shelf)("_items", _items)("_hintManager", _hintManager);
  f("_gameAudio", _gameAudio);
}

}  // namespace halloween::game1
