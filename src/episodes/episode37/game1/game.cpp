#include "episodes/episode37/game1/game.h"

#include "minigame/hint_controller.h"
#include "minigame/multi_touch_manager.h"

namespace episode37::game1 {

static const Registered<GameController> kGameController("episode37.game1/GameController");

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  return StartNewIteration(true);
}

Task<> GameController::StartNewIteration(bool firstIteration) {
  BlockTouch(true);
  _shelfController->ShowItems(CurrentIteration(), !firstIteration);
  if (firstIteration) co_await PlayVoiceOver(_audio->IntroVO);
  PlayVoiceOver(_audio->GetTaskVO(CurrentIteration().ItemType));
  _thinkingCharacter->PlayBubbleAnimation(CurrentIteration());
  hint.Start(
      [this] { HintController::ShowHintInOnePoinWitoutMoving(_shelfController->CorrectItem()->Object().Position()); });
  BlockTouch(false);
}

void GameController::BlockTouch(bool blocked) {
  isOpen = !blocked;
  _thinkingCharacter->BlockTouch(blocked);
}

void GameController::Wrong(Ref<SceneObject> thing) {
  _thinkingCharacter->PlayWrongReaction();
  PlaySoundEffect(_audio->ItemWrongSFX);
  thing->Get<ShelfTapableItem>()->PlayWrongAnimation();
}

void GameController::Right(Ref<SceneObject> thing) {
  const auto item = thing->Get<ShelfTapableItem>();
  hint.Stop();
  _thinkingCharacter->PlayCorrectReaction(CurrentIteration().ItemType);
  _thinkingCharacter->WearItem(CurrentIteration().ItemType);
  PlaySoundEffect(_audio->ItemCorrectSFX);
  _shelfController->HideItems(item);
  item->Hide();
  _thinkingCharacter->HideBubble();
  CheckForCompletion();
}

Task<> GameController::CheckForCompletion() {
  BlockTouch(true);
  ++_completedItems;
  co_await Seconds(_settings->TimeToEndIteration);
  if (_completedItems < static_cast<int>(_iterations.size())) StartNewIteration(false);
  else HandleGameCompleted();
}

Task<> GameController::HandleGameCompleted() {
  PlaySoundEffect(_audio->GameWinSFX);
  MoveBy(board, {16, 0}, 0.7f).Ease(Ease::InBack);  // it is empty
  Celebrate();
  co_await PlayVoiceOver(_audio->OutroVO);
  EndGame();
}

void GameController::Fields(FieldList& f) {
  TapToAnswer::Fields(f);
  f("_iterations", _iterations)("_shelfController", _shelfController)("_thinkingCharacter", _thinkingCharacter);
  f("_audio", _audio)("_settings", _settings)("board", board);
}

}  // namespace episode37::game1
