#include "episodes/halloween/game2/game.h"

#include "engine/scene/camera.h"
#include "minigame/hint_controller.h"
#include "minigame/multi_touch_manager.h"

namespace halloween::game2 {

static const Registered<GameController> kGameController("halloween.game2/GameController");

GameController::GameController() {
  rules = {.takes = {1, Span::Inside},
           .heldScale = 1,
           .heldOrder = 1000,
           .homeOrder = 50,
           .hand = {.appears = 0.5f, .moves = 1}};
  idleHint_.showsWhile = [this] { return !Held(); };
}

void GameController::Fields(FieldList& f) {
  f("_shelfView", _shelfView)("_characterView", _characterView)("_sounds", _sounds);
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  for (; _currentIteration < _shelfView->GetShelfIterationCount(); ++_currentIteration) {
    if (_currentIteration > 0) co_await Seconds(1);
    _characterView->EnableBubbleAnimation(_currentIteration, true);
    co_await _shelfView->ShowItems(_currentIteration);
    pieces = _shelfView->Items();
    for (const Piece& piece : pieces) HomeOf(piece).scale = {1, 1};  // it may be taken while it still grows
    if (_currentIteration == 0) Explain();
    co_await NextPlaced();
    _characterView->EnableBubbleAnimation(_currentIteration, false);
    co_await _shelfView->HideItems();
  }
  idleHint_.Stop();
  _characterView->PlayFunAnimation();
  Celebrate(_characterView->Object().Get<Actor>());
  PlaySoundEffect(_sounds->GameWinSFX);
  co_await PlayVoiceOver(_sounds->OutroVO);
  EndGame();
}

Task<> GameController::Explain() {
  co_await PlayVoiceOver(_sounds->IntroVO);
  PlayVoiceOver(_sounds->TaskVO);
  StartIdleHint();
}

// ---- the pieces

Verdict GameController::Judge(Piece piece, Slot) {
  return piece->Get<ItemView>()->_isCorrectItem ? Verdict::Right : Verdict::Wrong;
}

void GameController::Taken(Piece piece) {
  idleHint_.Stop();
  piece->Get<ItemView>()->EnableInnerItems(true);
  PlaySoundEffect(_sounds->ItemGrab);
}

// Near its own spot it slips out of the hand.
void GameController::Moved(Piece piece) {
  constexpr float _distanceToDressUp = 0.1f;  // of the screen's height
  const float distance = Distance(piece->Position().XY(), SlotPosition()) / (2 * Camera::Main()->HalfView().y);
  if (!piece->Get<ItemView>()->_isCorrectItem || distance >= _distanceToDressUp) return;
  Put(piece, slots.front());
  idleHint_.Stop();  // until another one has been let go
}

void GameController::Refused(Piece, Slot) {
  StartIdleHint();
  _characterView->PlayWrongAnimation();
  PlaySoundEffect(_sounds->ItemWrong);
}

Task<> GameController::GoHome(Piece piece, CancelToken caught) {
  PlaySoundEffect(_sounds->ItemRelease);
  piece->Get<ItemView>()->EnableInnerItems(false);
  return DragToPlace::GoHome(piece, caught);
}

Task<> GameController::Settle(Piece piece, Slot) {
  StartIdleHint();
  _characterView->PlayRightAnimation();
  _characterView->ShowSkinAsync(_currentIteration);
  co_await piece->Get<ItemView>()->InstallToCharacterAsync(_characterView->Object(), SlotPosition());
}

void GameController::StartIdleHint() {
  idleHint_.Start([this] {
    const auto piece = _shelfView->GetCorrectItem();
    if (!piece) return;
    HintController::ShowHint(piece->Position(), Vec3(SlotPosition(), 0), rules.hand.appears, rules.hand.moves);
  });
}

}  // namespace halloween::game2
