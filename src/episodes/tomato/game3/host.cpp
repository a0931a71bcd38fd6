#include "episodes/tomato/game3/host.h"

#include "engine/base/log.h"
#include "minigame/multi_touch_manager.h"

namespace tomato::game3 {
namespace {
const Registered<TomatoGame3> kGame("tomato.game3/TomatoGame3");
}

void TomatoGame3::Fields(FieldList& f) {
  f("stages", _stages)("intro", intro)("round_1_intro", round_1_intro)("round_1_task", round_1_task);
  f("round_2_intro", round_2_intro)("round_2_task", round_2_task)("round_3_intro", round_3_intro);
  f("round_3_task", round_3_task)("round_4_intro", round_4_intro)("round_4_task", round_4_task);
  f("round_4_outro", round_4_outro)("digSoundEffect", digSoundEffect)("waterOutSoundEffect", waterOutSoundEffect);
}

Task<> TomatoGame3::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intro);
  MultiTouchManager::EnableMultiTouches(true);
  StartNextRound();
}

void TomatoGame3::StartNextRound() {
  if (currentStageId == _stages.size()) {
    EndGame();
    return;
  }
  WiredEvent<>& stage = _stages[currentStageId++];
  Log("GAME " + std::to_string(currentStageId));
  for (const auto& call : stage.wired) call.target->Object().SetActive(true);
  stage();
}

}  // namespace tomato::game3
