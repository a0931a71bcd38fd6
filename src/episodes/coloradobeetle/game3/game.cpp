#include "episodes/coloradobeetle/game3/game.h"

#include "engine/base/log.h"
#include "minigame/multi_touch_manager.h"

namespace coloradobeetle::game3 {

static const Registered<ColoradoBeetleGame3> kGame("coloradobeetle.game3/ColoradoBeetleGame3");

void ColoradoBeetleGame3::Fields(FieldList& f) {
  f("_gameStages", _gameStages)("_physics2DRaycaster", _physics2DRaycaster);
}

void ColoradoBeetleGame3::StartGame() {
  MultiTouchManager::EnableMultiTouches(true);
  PlayStages();
}

Task<> ColoradoBeetleGame3::PlayStages() {
  for (const auto& stage : std::vector(_gameStages)) {
    Log("StartNextStage");
    stage->Object().SetActive(true);
    stage->Launch(this);
    co_await stage->OnCompleted;
  }
  EndGame();
}

void ColoradoBeetleGame3Stage::Celebrate() { _gameController->Celebrate(); }

void ColoradoBeetleGame3Stage::EnableTouch(bool enabled) { _gameController->_physics2DRaycaster->SetOn(enabled); }

}  // namespace coloradobeetle::game3
