#include "episodes/halloween/game3/game.h"

#include "engine/base/log.h"
#include "engine/screen/figure_actor.h"
#include "minigame/draggable_pieces.h"
#include "minigame/multi_touch_manager.h"

namespace halloween::game3 {

static const Registered<GameController> kGameController("halloween.game3/GameController");
static const Registered<Iteration> kIteration("halloween.game3/Iteration");
static const Registered<DragAndDropHandler> kDragAndDropHandler("halloween.game3/DragAndDropHandler");

Task<> GameController::Introduction() {
  *Instance = this;
  MultiTouchManager::EnableMultiTouches(true);
  SetupSlots();
  return NewGame();
}

void GameController::SetupSlots() {
  _dragHandler->UpdateSlotList(_slots);
  ShuffleSlots();
}

void GameController::ShuffleSlots() {
  std::vector<Vec3> positions;
  for (const auto& slot : _slots) positions.push_back(slot->Position());
  Shuffle(positions);
  for (std::size_t i = 0; i < _slots.size(); ++i) _slots[i]->SetPosition(positions[i]);
}

Task<> GameController::NewGame() {
  _dragHandler->BlockTouch(true);
  co_await PlayVoiceOver(_gameAudio->IntroVO);
  PlayVoiceOver(_gameAudio->TaskVO);
  co_await NewIteration();
}

// ---- a round

Task<> GameController::NewIteration() {
  co_await Milliseconds(500);
  _completedItems = 0;
  const auto next = _iterationIndexes.begin() + RandomInt(0, static_cast<int>(_iterationIndexes.size()) - 1);
  _currentIterationIndex = *next;
  _iterationIndexes.erase(next);
  SetupItems(Current());
  Current()->ShuffleItemsPosition(_itemsHideYPos, _spacing);
  _completedIterations == 0 ? Current()->ShowBySlideIn() : Current()->ShowByScaleIn();
  StartHint();
  _dragHandler->BlockTouch(false);
}

void GameController::SetupItems(Ref<Iteration> iteration) {
  Log("Worked");
  for (std::size_t i = 0; i < iteration->Items.size(); ++i) {
    const auto item = iteration->Items[i];
    const auto slot = _slots.at(i);
    item->initScale = item->Object().Scale().x;
    item->finalScaleValue = 0.3f * item->initScale;
    item->slotObjects.push_back(slot);
    item->actionWhenRegisteredOnSlot = {this, [item] { ScaleTo(item->Object(), 0.5f * item->initScale, 0.5f); }};
    if (item->multipleItemsHolder)
      item->multipleItemsHolder->childPositions.insert(item->multipleItemsHolder->childPositions.end(),
                                                       item->multipleItemsHolder->rendObjects.size(), slot);
  }
}

Task<> GameController::CheckForComplete() {
  if (++_completedItems != _totalItemsInIteration) {
    StartHint();
  } else if (_iterationIndexes.empty()) {
    StopHint();
    co_await FinishGame();
  } else {
    ++_completedIterations;
    co_await NewIteration();
  }
}

Task<> GameController::FinishGame() {
  _dragHandler->BlockTouch(true);
  PlaySoundEffect(_gameAudio->GameWinSFX);
  Celebrate();
  co_await PlayVoiceOver(_gameAudio->OutroVO);
  EndGame();
}

void GameController::StartHint() { _hintManager->ChooseToShowDragHint(Current()->Items); }

void GameController::PlayAppearSound(std::size_t index) {
  if (index < _gameAudio->ItemAppear.size() && _gameAudio->ItemAppear[index])
    PlaySoundEffect(_gameAudio->ItemAppear[index]);
}

// ---- its treats

void Iteration::ShuffleItemsPosition(float hideYPos, float spacing) {
  shuffledItems.clear();
  if (Items.size() != 3) return LogError("Exactly three objects must be assigned.");
  auto order = Items;
  Shuffle(order);
  float halfWidths[3];
  for (std::size_t i = 0; i < 3; ++i) {
    const auto area = order[i]->Object().Get<BoxCollider>();
    if (!area) return LogError("All objects must have a BoxCollider2D component.");
    halfWidths[i] = area->Bounds().Size().x / 2;
  }
  const auto [left, middle, right] = halfWidths;
  order[0]->Object().SetPosition(Vec2{-middle - left - spacing, hideYPos});
  order[1]->Object().SetPosition(Vec2{0, hideYPos});
  order[2]->Object().SetPosition(Vec2{middle + right + spacing, hideYPos});
  shuffledItems = std::move(order);
  Log("Positions shuffled!");
}

void Iteration::LetAppear(std::size_t number) {
  const auto& item = shuffledItems[number];
  (*GameController::Instance)->PlayAppearSound(number);
  const Vec3 hidden = item->Object().Position();
  item->SetInitPosition({hidden.x, _centerY, hidden.z});
}

Task<> Iteration::ShowBySlideIn() {
  for (std::size_t i = 0; i < shuffledItems.size(); ++i) {
    LetAppear(i);
    MoveYTo(shuffledItems[i]->Object(), _centerY, 0.5f).Ease(Ease::OutBack);
    co_await Milliseconds(300);
  }
}

Task<> Iteration::ShowByScaleIn() {
  for (std::size_t i = 0; i < shuffledItems.size(); ++i) {
    LetAppear(i);
    SceneObject& item = shuffledItems[i]->Object();
    item.SetPosition(shuffledItems[i]->GetInitPosition());
    item.SetScale(0);
    ScaleTo(item, shuffledItems[i]->initScale, 0.5f).Ease(Ease::OutBack);
    co_await Milliseconds(300);
  }
}

// ---- the child's hand

void DragAndDropHandler::CustomActionWhenPointerDown() { _gameController->StopHint(); }
void DragAndDropHandler::CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement>) {
  _gameController->StartHint();
}
void DragAndDropHandler::CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement>, Ref<SceneObject> slot) {
  for (const auto& owner : slot->GetBelow<Actor>()) {
    owner->Play(0, "fun");
    owner->Queue(0, "idle", kLoop);
  }
  _gameController->CheckForComplete();
}

// ---- from the scene

void DragAndDropHandler::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("_gameController", _gameController);
}
void GameAudio::Fields(FieldList& f) {
  f("IntroVO", IntroVO)("OutroVO", OutroVO)("TaskVO", TaskVO)("ItemAppear", ItemAppear)("GameWinSFX", GameWinSFX);
}
void GameController::Fields(FieldList& f) {
  f("_itemsHideYPos", _itemsHideYPos)("_spacing", _spacing)("_iterations", _iterations)("_slots", _slots);
  f("_dragHandler", _dragHandler)("_hintManager", _hintManager)("_gameAudio", _gameAudio);
}

}  // namespace halloween::game3
