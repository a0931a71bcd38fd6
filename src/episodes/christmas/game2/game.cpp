/*
 * Runs the dressing game as a chain of iterations. NewIteration shows the bubbles, lets the items
 * rise and then opens them to touch; DragDropHandler reports each drop to the GameController by
 * the index of its slot. Once as many right items are registered as there are characters,
 * EndIteration moves _iterationIndex on and starts either the next iteration or EndGame. That
 * index selects the wanted items, the bubble's scale and the type of cloth, so the lists behind
 * them must agree in order.
 */
#include "episodes/christmas/game2/game.h"

#include <algorithm>

#include "engine/base/log.h"
#include "minigame/multi_touch_manager.h"

namespace christmas::game2 {

static const Registered<GameController> kGameController("christmas.game2/GameController");
static const Registered<DragDropHandler> kDragDropHandler("christmas.game2/DragDropHandler");

void GameController::Fields(FieldList& f) {
  f("_characters", _characters)("_gameSettings", _gameSettings)("_audio", _audio);
  f("_dragDropHandler", _dragDropHandler)("_hintManager", _hintManager)("plank", plank);
}

void GameController::Setup() {
  MultiTouchManager::EnableMultiTouches(true);
  for (const auto& character : _characters) character->Setup(*this, _gameSettings);
}

Task<> GameController::Introduction() {
  co_await NextFrame();
  NewGame();
}

Task<> GameController::NewGame() {
  BlockTouch(true, true);
  co_await PlayVoiceOver(_audio->IntroVoice);
  // Not awaited, so the task is spoken while the bubbles are already coming up.
  NewIteration();
  co_await PlayVoiceOver(_audio->TaskVoice);
}

// ---- an iteration

Task<> GameController::NewIteration() {
  BlockTouch(true, true);
  const Items items = GetCurrentItemsList();
  for (const auto& character : _characters) {
    co_await Seconds(_gameSettings->DelayBetweenBubblesShowUp);
    character->ShowBubble(_iterationIndex, {this, [this] { PlaySound(_audio->BubbleAppearSFX); }});
  }
  SetupItems(items);
  co_await Seconds(_gameSettings->BubbleShowDuration);
  co_await Seconds(_gameSettings->DelayBetweenBubblesAndShowItems);
  co_await ShowItems(items);
  // Taken only after ShowItems has finished; earlier it would be the hidden place or a point on
  // the way up.
  for (const auto& item : items) item->SetInitPosition(item->Object().Position());
  StartHint();
  BlockTouch(false);
}

void GameController::SetupItems(const Items& items) {
  for (const auto& item : items) item->actionWhenPlaced = {this, [item] { item->Object().SetActive(false); }};
}

// The items come by value, so the sorting stays in here. It follows SetupHiddenPosition, because
// the random places decide who stands left and rises first.
Task<> GameController::ShowItems(Items items) {
  SetupHiddenPosition(items);
  ShowPlank(items);
  std::ranges::sort(items, {}, [](const auto& item) { return item->Object().Position().x; });
  for (const auto& item : items) {
    co_await Seconds(_gameSettings->DelayBetweenItemsShowUp);
    PlaySound(_audio->GetTapReactionSFX());
    MoveYTo(item->Object(), _gameSettings->ItemVisibleYPos, _gameSettings->ItemShowDuration).Ease(Ease::OutBack);
  }
  co_await Seconds(_gameSettings->ItemShowDuration);
}

void GameController::SetupHiddenPosition(const Items& items) {
  // Places are drawn from a copy and removed once used, so no two items share one. HiddenPositions
  // must hold at least as many places as there are items.
  auto free = _gameSettings->HiddenPositions;
  for (const auto& item : items) {
    const auto place = free.begin() + RandomInt(0, static_cast<int>(free.size()) - 1);
    item->Object().SetPosition(*place);
    free.erase(place);
  }
}

// They stand on it.
void GameController::ShowPlank(const Items& items) {
  float height = 0;
  for (const auto& item : items) height = std::max(height, item->spriteRenderer->Bounds().Size().y);
  // The items are centred on ItemVisibleYPos, so the tallest one decides the height. With a
  // position of -2, a height of 2 and a plank 1 high, the top is at -3 and the plank's centre at
  // -3.5.
  const float top = _gameSettings->ItemVisibleYPos - height / 2;
  plank->Object().SetPosition(Vec2{0, top - plank->Size().y / 2});
  FadeTo(plank, 1, _gameSettings->ItemShowDuration);
}

void GameController::OnItemRegistered(Ref<CommonDraggableElement> item, int characterIndex) {
  const auto character = _characters.at(static_cast<std::size_t>(characterIndex));
  const ClothType type = _gameSettings->ClothOrder.at(static_cast<std::size_t>(_iterationIndex));
  StartHint();
  // The character cannot be tapped from here until Dress has seen the happy move end, so a tap
  // cannot get in before the piece arrives.
  character->BlockTouch(true);
  // The earlier action is copied into the new one, so the item still vanishes on arrival and the
  // character is dressed right after. The type is captured by value because EndIteration may have
  // moved _iterationIndex on by then.
  item->actionWhenPlaced = {this, [=, this, hide = item->actionWhenPlaced] {
                              hide();
                              Dress(character, type);
                            }};
  // With three characters the first two items return here; the third resets the count and ends the
  // iteration.
  if (++_completedItems < _characters.size()) return;
  _completedItems = 0;
  EndIteration();
}

Task<> GameController::Dress(Ref<CharacterController> character, ClothType type) {
  co_await character->OnRightClothDragged(type);
  character->BlockTouch(false);
}

void GameController::OnItemWrong(int characterIndex) {
  _characters.at(static_cast<std::size_t>(characterIndex))->OnWrongClothDragged();
}

// The last piece may still be flying.
Task<> GameController::EndIteration() {
  StopHint();
  BlockTouch(true, true);
  FadeTo(plank, 0, _gameSettings->BubbleHideDuration);
  // The index is raised before the test: with four iterations it runs from 0 to 3, and reaching 4
  // ends the game.
  if (++_iterationIndex == _gameSettings->TotalIterations) {
    co_await Seconds(_gameSettings->EndGameDelay);
    EndGame();
  } else {
    // As long as the plank takes to fade, so it is gone before the pause between iterations
    // begins.
    co_await Seconds(_gameSettings->BubbleHideDuration);
    co_await Seconds(_gameSettings->DelayBetweenIterations);
    NewIteration();
  }
}

Task<> GameController::EndGame() {
  BlockTouch(true);
  PlaySound(_audio->GameWinSFX);
  ThrowConfetti();
  for (const auto& character : _characters) character->OnFinalAnimation();
  // The outro is awaited, so the base class ends the game only after the last line.
  co_await PlayVoiceOver(_audio->OutroVoice);
  co_await CommonGameClass::EndGame();
  Log("GAME FINISHED");
}

// ---- what all of them need

void GameController::PlaySound(ClipPtr clip) {
  if (clip) PlaySoundEffectAsync(clip);
}

void GameController::BlockTouch(bool status, bool onlyItems) {
  _dragDropHandler->BlockTouch(status);
  if (onlyItems) return;
  for (const auto& character : _characters) character->BlockTouch(status);
}

Items GameController::GetCurrentItemsList() const {
  Items items;
  for (const auto& character : _characters) items.push_back(character->GetRightItem(_iterationIndex));
  return items;
}

// ---- the child's hand

void DragDropHandler::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("_gameController", _gameController);
}

void DragDropHandler::CustomActionWhenPointerDown() { _gameController->StopHint(); }

void DragDropHandler::CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement>) {
  _gameController->StartHint();
}

void DragDropHandler::CustomActionWhenWrong(bool) {
  // The slot's place among its siblings is used as an index into _characters, so the slots must
  // stand in the same order as the characters, with no other siblings before or between them.
  _gameController->OnItemWrong(LastCollidedSlotOnPutAction()->Object().SiblingIndex());
}

void DragDropHandler::CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) {
  _gameController->OnItemRegistered(itemToPlace, slot->SiblingIndex());
}

}  // namespace christmas::game2
