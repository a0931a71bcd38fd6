#include "episodes/halloween/game2/game.h"

#include "engine/camera.h"
#include "engine/input.h"
#include "minigame/extensions.h"
#include "minigame/hint_controller.h"
#include "minigame/multi_touch_manager.h"
#include "toolkit/device/screen_utils.h"

namespace halloween::game2 {
using namespace minigame;

static const Registered<GameController> kGameController("halloween.game2/GameController");

void GameController::Fields(FieldList& f) {
  f("_shelfView", _shelfView)("_characterView", _characterView)("_sounds", _sounds);
}

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  _touchBlocked = true;
  _distanceToDressUp = toolkit::ScreenUtils::ScreenHeight(0.1f);
  _characterView->EnableBubbleAnimation(0, true);
  co_await _shelfView->ShowItems(0);
  _touchBlocked = false;
  co_await PlayVoiceOver(_sounds->IntroVO);
  PlayVoiceOver(_sounds->TaskVO);
  if (!CheckForClothing()) StartHintTask();
}

// ---- the child's hand

Ref<ItemView> GameController::CheckForClothing() const {
  const auto clothing = _touchedObject ? _touchedObject->Get<ItemView>() : nullptr;
  return clothing && !clothing->IsInstalledToCharacter ? clothing : nullptr;
}

void GameController::OnPointerDown(Pointer& finger) {
  if (_touchBlocked) return;
  _touchedObject = finger.hit;
  const auto clothing = CheckForClothing();
  if (!clothing) return;
  clothing->OnDragSetup();
  _deltaPos = GetTouchDeltaPosition(_touchedObject, finger.place);
  PlaySoundEffect(_sounds->ItemGrab);
  StopHintTask();
}

void GameController::OnDrag(Pointer& finger) {
  const auto clothing = CheckForClothing();
  if (!clothing) return;
  MoveToPosition(_touchedObject, finger.place, _deltaPos);
  const Vec2 spot = SlotPosition();
  if (!clothing->_isCorrectItem || Distance(_touchedObject->Position().XY(), spot) >= _distanceToDressUp) return;
  _characterView->PlayRightAnimation();
  InstallSkin(clothing, spot);
}

void GameController::OnPointerUp(Pointer&) {
  const auto clothing = CheckForClothing();
  _touchedObject = nullptr;
  if (!clothing) return;
  const auto goHome = [=, this] {
    PlaySoundEffect(_sounds->ItemRelease);
    clothing->ReturnObjectToBack();
  };
  if (!_characterView->IsPositionInsideRig(clothing->Object().Position())) {
    goHome();
  } else if (clothing->_isCorrectItem) {
    _characterView->PlayRightAnimation();
    InstallSkin(clothing, SlotPosition());
  } else {
    _characterView->PlayWrongAnimation();
    PlaySoundEffect(_sounds->ItemWrong);
    clothing->PlayAsWrong(goHome);
  }
  StartHintTask();
}

// ---- a piece is put on

Task<> GameController::InstallSkin(Ref<ItemView> clothing, Vec2 currentIterationSlotPosition) {
  _touchBlocked = true;
  _characterView->ShowSkinAsync(_currentIteration);
  co_await clothing->InstallToCharacterAsync(_characterView->Object(), currentIterationSlotPosition);
  _characterView->EnableBubbleAnimation(_currentIteration, false);
  co_await _shelfView->HideItems();
  if (++_currentIteration < _shelfView->GetShelfIterationCount()) {
    co_await Milliseconds(1000);
    _characterView->EnableBubbleAnimation(_currentIteration, true);
    co_await _shelfView->ShowItems(_currentIteration);
    _touchBlocked = false;
    StartHintTask();
  } else {
    StopHintTask();
    _characterView->PlayFunAnimation();
    Celebrate();
    PlaySoundEffect(_sounds->GameWinSFX);
    MultiTouchManager::EnableMultiTouches(false);
    co_await PlayVoiceOver(_sounds->OutroVO);
    EndGame();
  }
}

// ---- an idle child is shown what to do

void GameController::StartHintTask() {
  hint_.Start([this] {
    const auto piece = _shelfView->GetCorrectItem();
    if (piece && !_touchBlocked) HintController::ShowHint(piece->Position(), Vec3(SlotPosition(), 0), 0.5f, 1);
  });
}

}  // namespace halloween::game2
