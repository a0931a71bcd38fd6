#include "minigame/common_game_class.h"

namespace minigame {

void CommonGameClass::OnStart() {
  GameEventManager::TriggerStartGame();
  StartGame();
  Introduction();
}

Task<> CommonGameClass::EndGame() {
  GameEventManager::TriggerFinishGame();
  co_return;
}

}  // namespace minigame
