#include "episodes/episode36/game2/game.h"

#include <algorithm>

#include "engine/base/log.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace episode36::game2 {
namespace {

const Registered<GameController> kGameController("episode36.game2/GameController");
const Registered<DragAndDrop> kDragAndDrop("episode36.game2/DragAndDrop");
const Registered<DraggablesData> kDraggablesData("episode36.game2/DraggablesData");
const Registered<BubbleController> kBubbleController("episode36.game2/BubbleController");
const Registered<CharacterDataHolder> kCharacterDataHolder("episode36.game2/CharacterDataHolder");
const Registered<CharacterTap> kCharacterTap("episode36.game2/CharacterTap");

constexpr int s_MaxIterationCount = 2;  // things that are wanted at a time

}  // namespace

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  if (_shuffleIteration) Shuffle(_iterations);
  _dragAndDrop->UpdateSlotList(_slots);
  IterationStart();
  co_await PlayVoiceOver(_gameAudio->IntroVO);
}

void GameController::IterationStart() {
  Run(_commonShelfController->LoadRollInItems(Current().DraggableElements, _shuffleInShelf));
  for (const auto& bubble : _bubbleControllers) bubble->ShowBubble(Current().DraggablesData);
  for (const auto& character : _charactersAnimations) character->StarAttention();
  StartHint();
  _dragAndDrop->isTouchBlocked = false;
}

Task<> GameController::CheckForCompletion(Ref<CommonDraggableElement> item) {
  ++_innerIterationCounter;
  _commonShelfController->RemoveItemFromShelf(item);
  item->SetOn(false);
  if (_innerIterationCounter < s_MaxIterationCount) co_return;
  _dragAndDrop->isTouchBlocked = true;
  co_await Seconds(0.5);
  ++_currentIteration;
  _innerIterationCounter = 0;
  co_await ScaleRemainingItems();
  for (const auto& character : _charactersAnimations) character->StopAttention();
  StopHint();
  if (_currentIteration < static_cast<int>(_iterations.size())) {
    IterationStart();
  } else {
    for (const auto& tap : _characterTaps) tap->DisableClick();
    HandleGameCompleted();
  }
}

Task<> GameController::ScaleRemainingItems() {
  const auto left = _commonShelfController->GetShelfChildList();
  for (const auto& item : left) {
    co_await ScaleTo(item->Object(), 0, _remainingDraggablesDuration).Ease(Ease::Linear);
    item->Object().SetActive(false);
  }
  _commonShelfController->ResetShelf();
}

Task<> GameController::HandleGameCompleted() {
  MoveBy(_commonShelfController->Object(), {_commonShelfController->GetShelfWidth(), 0}, 0.5f);
  FlyIn(bees, {10, 4}, CommonGameSounds::Usual()->FliesSoundEffect, {.apart = 0.3f, .seconds = 1.5f});
  Celebrate();
  co_await PlayVoiceOver(_gameAudio->OutroVO);
  EndGame();
}

// ---- hint and sounds

std::vector<Ref<SceneObject>> GameController::ShowObjectsForHint() {
  std::vector<Ref<SceneObject>> wanted;
  if (_currentIteration == static_cast<int>(_iterations.size())) return wanted;  // the last thing came home late
  for (const auto& item : Current().DraggableElements)
    if (!item->slotObjects.empty()) wanted.push_back(item->Object());
  return wanted;
}

void GameController::StopHint() {
  for (const auto& character : _charactersAnimations) character->ResetTimer();
  _hintManager->StopHint();
}

void GameController::PlaySound(CharacterType type, ClipPtr pexo, ClipPtr ravina) {
  if (const ClipPtr clip = type == CharacterType::Pexo ? pexo : ravina) PlaySoundEffect(clip);
}

// ---- the child's hand

void DragAndDrop::CustomActionWhenPointerDown() { _gameController->StopHint(); }
void DragAndDrop::CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement>) { _gameController->StartHint(); }
void DragAndDrop::CustomActionWhenWrong(bool) {
  const auto nearest = FindClosestSlot(_gameController->Slots(), touchedDraggableElement->Object());
  nearest->Get<CharacterDataHolder>()->AnimationActivator->PlayWrong();
}

void DragAndDrop::CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) {
  const auto holder = slot->Get<CharacterDataHolder>();
  _gameController->StartHint();
  const auto character = holder->AnimationActivator;
  character->PlaySkinAnimation(itemToPlace->Object().Get<DraggablesData>()->AnimationToToPlay,
                               {character.Get(), &AnimationActivator::PlayRight});
  itemToPlace->actionWhenPlaced = {this, [itemToPlace] { itemToPlace->Object().SetActive(false); }};
  holder->BubbleController->HideBubble();
  _gameController->CheckForCompletion(itemToPlace);
}

// ---- characters

void BubbleController::ShowBubble(const std::vector<Ref<DraggablesData>>& datas) {
  const auto wanted = std::ranges::find_if(datas, [&](const auto& data) { return data->Id == _checkingID; });
  if (wanted == datas.end()) return;
  const PictureRef picture = (*wanted)->Sprite;
  const Vec2 size = picture->Size();
  Show(picture, _spritesFinalScaleSize * 100 / std::max(size.x, size.y));
}

void CharacterTap::OnPointerDown(Pointer&) {
  if (_disableClick) return;
  Log("Clicking to Character");
  if (_isClicked) return;
  _isClicked = true;
  _animationActivator->PlayTap();
  EnableClick();
}

Task<> CharacterTap::EnableClick() {
  co_await Seconds(_animationActivator->TapDuration());
  _isClicked = false;
}

// ---- from the scene

void DraggablesData::Fields(FieldList& f) { f("Id", Id)("Sprite", Sprite)("AnimationToToPlay", AnimationToToPlay); }
void BubbleController::Fields(FieldList& f) {
  ThoughtBubble::Fields(f);
  f("_checkingID", _checkingID)("_spritesFinalScaleSize", _spritesFinalScaleSize);
}
void CharacterDataHolder::Fields(FieldList& f) {
  f("AnimationActivator", AnimationActivator)("BubbleController", BubbleController);
}
void DragAndDrop::Fields(FieldList& f) {
  DragAndDropBase::Fields(f);
  f("_gameController", _gameController);
}
void GameAudio::Fields(FieldList& f) {
  f("IntroVO", IntroVO)("OutroVO", OutroVO);
  f("PexoTapSound", PexoTapSound)("PexoRightSound", PexoRightSound)("PexoWrongSound", PexoWrongSound);
  f("PexoAttentionSound", PexoAttentionSound)("RavinaTapSound", RavinaTapSound)("RavinaRightSound", RavinaRightSound);
  f("RavinaWrongSound", RavinaWrongSound)("RavinaAttentionSound", RavinaAttentionSound);
}
void GameController::Fields(FieldList& f) {
  f("_dragAndDrop", _dragAndDrop)("_hintManager", _hintManager)("_gameAudio", _gameAudio);
  f("_commonShelfController", _commonShelfController)("_bubbleControllers", _bubbleControllers);
  f("_iterations", _iterations)("_slots", _slots)("_shuffleIteration", _shuffleIteration);
  f("_shuffleInShelf", _shuffleInShelf)("_charactersAnimations", _charactersAnimations);
  f("bees", bees)("_characterTaps", _characterTaps)("_remainingDraggablesDuration", _remainingDraggablesDuration);
}

}  // namespace episode36::game2
