#include "episodes/scout_beaver/game4/game.h"

#include "engine/base/log.h"
#include "minigame/multi_touch_manager.h"

namespace scout_beaver::game4 {

static const Registered<ScoutBeaver4GameController> kGame("scout_beaver.game4/ScoutBeaver4GameController");

Task<> ScoutBeaver4GameController::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_return;
}

void ScoutBeaver4GameController::HandleGameCompleted() {
  Log("GAME FINISHED");
  EndGame();
}

}  // namespace scout_beaver::game4
