/*
 * Leads through the rounds of finding things on the shelf, one after the other. Introduction
 * awaits StartNewIteration for each entry of _iterations, and each round lasts until the right
 * item is tapped and a short pause is over. Touch on the character is open only while a round
 * waits for that tap. After the last round HandleGameCompleted clears the board, plays the outro
 * and ends the game.
 */
#include "episodes/episode37/game1/game.h"

#include "minigame/multi_touch_manager.h"

namespace episode37::game1 {

static const Registered<GameController> kGameController("episode37.game1/GameController");

Task<> GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  _thinkingCharacter->BlockTouch(true);
  for (std::size_t i = 0; i < _iterations.size(); ++i) co_await StartNewIteration(_iterations[i], i == 0);
  HandleGameCompleted();
}

Task<> GameController::StartNewIteration(Iteration iteration, bool isFirst) {
  _shelfController->ShowItems(iteration, !isFirst);
  if (isFirst) co_await PlayVoiceOver(_audio->IntroVO);
  // Not awaited, so the child may answer while the task is still being spoken.
  PlayVoiceOver(_audio->GetTaskVO(iteration.ItemType));
  _thinkingCharacter->PlayBubbleAnimation(iteration);
  _thinkingCharacter->BlockTouch(false);
  const auto item = _shelfController->CorrectItem();
  co_await Tapped(item->Object());

  _thinkingCharacter->BlockTouch(true);
  _thinkingCharacter->PlayCorrectReaction(iteration.ItemType);
  _thinkingCharacter->WearItem(iteration.ItemType);
  PlaySoundEffect(_audio->ItemCorrectSFX);
  _shelfController->HideItems(item);
  item->Hide();
  _thinkingCharacter->HideBubble();
  co_await Seconds(_settings->TimeToEndIteration);
}

// Only reacts: the round keeps waiting for the right item. The tapped thing must carry a
// ShelfTapableItem.
void GameController::Wrong(Ref<SceneObject> thing) {
  _thinkingCharacter->PlayWrongReaction();
  PlaySoundEffect(_audio->ItemWrongSFX);
  thing->Get<ShelfTapableItem>()->PlayWrongAnimation();
}

Task<> GameController::HandleGameCompleted() {
  PlaySoundEffect(_audio->GameWinSFX);
  MoveBy(board, {16, 0}, 0.7f).Ease(Ease::InBack);  // it is empty
  Celebrate();
  JumpTo(_thinkingCharacter->Object(), Vec3{0, -4.5f, 0}, 1, 1, 0.7f);
  co_await PlayVoiceOver(_audio->OutroVO);
  EndGame();
}

void GameController::Fields(FieldList& f) {
  // The base class has fields of its own to read from the scene.
  TapToAnswer::Fields(f);
  f("_iterations", _iterations)("_shelfController", _shelfController)("_thinkingCharacter", _thinkingCharacter);
  f("_audio", _audio)("_settings", _settings)("board", board);
}

}  // namespace episode37::game1
