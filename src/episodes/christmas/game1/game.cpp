#include "episodes/christmas/game1/game.h"

#include <algorithm>

#include "minigame/multi_touch_manager.h"

namespace christmas::game1 {

static const Registered<GameController> kGameController("christmas.game1/GameController");
static const Registered<IterationController> kIterationController("christmas.game1/IterationController");
static const Registered<IterationView> kIterationView("christmas.game1/IterationView");
static const Registered<GameTransition> kGameTransition("christmas.game1/GameTransition");
static const Registered<HintController> kHintController("christmas.game1/HintController");

// ---- the game

void GameController::Fields(FieldList& f) {
  f("_iterations", _iterations)("_gameTransition", _gameTransition)("GameSounds", GameSounds);
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await InitTask();
}

Task<> GameController::InitTask() {
  for (const auto& iteration : _iterations)
    for (const auto& view : iteration->IterationViews) view->Object().SetActive(false);
  Shuffle(_iterations);
  NextIterationAsync();
  co_await PlayVoiceOver(GameSounds->IntroVoice);
  co_await PlayVoiceOver(GameSounds->TaskVoice);
}

Task<> GameController::NextIterationAsync() {
  Ref<IterationController> previous;
  if (_currentIterationIndex >= 0) {
    previous = _iterations[static_cast<std::size_t>(_currentIterationIndex)];
    previous->OnIterationComplete.Remove(this, &GameController::NextIteration);
  }
  if (++_currentIterationIndex == static_cast<int>(_iterations.size())) {
    EndGame();
    co_return;
  }
  const auto next = _iterations[static_cast<std::size_t>(_currentIterationIndex)];
  next->Init();
  co_await _gameTransition->PlayTransition(next, previous);
  next->Start();
  next->OnIterationComplete.Add(this, &GameController::NextIteration);
}

Task<> GameController::EndGame() {
  Celebrate();
  co_await PlayVoiceOver(GameSounds->OutroVoice);
  co_await CommonGameClass::EndGame();
}

CharacterSounds GameController::GetSoundsByCharacter(CharacterType type) {
  for (const CharacterSounds& sounds : Sounds()->CharacterSoundsArray)
    if (sounds.CharacterType == type) return sounds;
  return {};
}

Task<> GameTransition::PlayTransition(Ref<IterationController> next, Ref<IterationController> previous) {
  constexpr float kSeconds = 0.5f;
  if (!previous) {
    next->SetViewActive(true);
    co_return;
  }
  co_await TintTo(_transitionSprite, {0, 0, 0, 1}, kSeconds);
  previous->SetViewActive(false);
  next->SetViewActive(true);
  co_await TintTo(_transitionSprite, {0, 0, 0, 0}, kSeconds);
}

void HintController::StartHint(Ref<IterationView> layout, int index) {
  if (layout && index >= 0)
    _tapHint->UpdateTapPositions(layout->Items.at(static_cast<std::size_t>(index))->Object().Position());
}

// ---- a round

void IterationController::Init() {
  Shuffle(IterationViews);
  _currentIterationView = IterationViews.front();
  _currentIterationView->OnItemClick.Add(this, &IterationController::CheckItemClick);
}

void IterationController::Start() {
  Shuffle(_currentIterationView->Items);
  AskForItem();
}

void IterationController::AskForItem() {
  _currentIterationView->RefreshViewAsync(_currentItemIndex);
  (*HintController::Instance)->StartHint(_currentIterationView, _currentItemIndex);
}

void IterationController::CheckItemClick(Ref<ItemView> item) {
  if (item == _currentIterationView->Items.at(static_cast<std::size_t>(_currentItemIndex))) PlayRightReactionAsync();
  else PlaySoundEffect(Sounds()->ItemWrong);
}

Task<> IterationController::PlayRightReactionAsync() {
  PlaySoundEffect(Sounds()->ItemRight);
  (*HintController::Instance)->StopHint();
  co_await _currentIterationView->PlayRightAsync(_currentItemIndex);
  if (_currentItemIndex < static_cast<int>(_currentIterationView->Items.size()) - 1) {
    ++_currentItemIndex;
    AskForItem();
  } else {
    co_await CompleteAsync();
  }
}

Task<> IterationController::CompleteAsync() {
  co_await _currentIterationView->PlayCompleteAsync();
  _currentIterationView->OnItemClick.Remove(this, &IterationController::CheckItemClick);
  OnIterationComplete();
}

// ---- its picture

void IterationView::Fields(FieldList& f) {
  f("Items", Items)("_character", _character)("_bubbleView", _bubbleView)("_treeView", _treeView);
  f("_itemSettingsConfig", _itemSettingsConfig);
}

void IterationView::SetItemsClickable(bool clickable) {
  for (const auto& item : Items) item->SetClickable(clickable);
}

Task<> IterationView::RefreshViewAsync(int index) {
  const auto& all = _itemSettingsConfig->ItemSettingsArray;
  const auto& name = Items.at(static_cast<std::size_t>(index))->ItemName;
  const auto settings = std::ranges::find(all, name, &ItemSettings::ItemName);
  SetItemsClickable(false);
  _character->InitAsync();
  co_await _bubbleView->ShowAsync(settings != all.end() ? settings->SilhouetteSprite : nullptr);
  SetItemsClickable(true);
}

Task<> IterationView::PlayRightAsync(int index) {
  SetItemsClickable(false);
  Items.at(static_cast<std::size_t>(index))->ChangeState(true);
  return All(_bubbleView->HideAsync(false), _character->PlayRightAsync());
}

}  // namespace christmas::game1
