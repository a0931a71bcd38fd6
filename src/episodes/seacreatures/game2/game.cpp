#include "episodes/seacreatures/game2/game.h"

#include "minigame/wobble.h"

namespace seacreatures::game2 {

static const Registered<GameController> kGameController("seacreatures.game2/GameController");

void GameController::Fields(FieldList& f) {
  RoundsGame::Fields(f);
  f("_shelfController", _shelfController)("_itemsRigsController", _itemsRigsController);
  f("_characterHands", _characterHands)("WrongSound", WrongSound);
}

void GameController::StartGame() {
  for (const auto& item : _shelfController->Items) item->OnSelect.Add(this, &GameController::OnItemSelect);
}

Task<> GameController::StartIteration(Iteration iteration, ClipPtr prompt, bool) {
  if (prompt) co_await PlayVoiceOver(prompt);
  _shelfController->Init(iteration.GameItems);
  co_await _shelfController->Show();
}

void GameController::OnItemSelect(Ref<ItemView> itemView) {
  itemView->GameItem.IsTargetItem ? PlayRightReaction(itemView) : PlayWrongReaction(itemView);
}

Task<> GameController::PlayRightReaction(Ref<ItemView> itemView) {
  const std::string name = itemView->GameItem.RigAttachmentName;
  itemView->ChangeClickable(false);
  _shelfController->Hide();
  _itemsRigsController->ActivateItemRig(name);
  co_await _characterHands->ShowHands(name);
  NextIteration();
}

Task<> GameController::PlayWrongReaction(Ref<ItemView> itemView) {
  itemView->ChangeClickable(false);
  PlaySoundEffect(WrongSound);
  co_await Wobble(itemView->Object());
  itemView->ChangeClickable(true);
}

}  // namespace seacreatures::game2
