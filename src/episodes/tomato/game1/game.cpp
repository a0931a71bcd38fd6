#include "episodes/tomato/game1/game.h"

#include "engine/base/log.h"
#include "engine/screen/animator.h"
#include "minigame/actions_utils.h"
#include "minigame/multi_touch_manager.h"

namespace tomato::game1 {
namespace {
const Registered<TomatoGame1> kGame("tomato.game1/TomatoGame1");
}

void TomatoGame1::Fields(FieldList& f) {
  f("tomatoGame1Car", tomatoGame1Car)("tomatoGame1Drag", tomatoGame1Drag)("tomatoGame1Tap", tomatoGame1Tap);
  f("intro", intro)("round_1_intro", round_1_intro)("round_1_task", round_1_task)("round_1_outro", round_1_outro);
  f("round_2_intro", round_2_intro)("round_2_task", round_2_task)("round_2_outro", round_2_outro);
  f("round_3_intro", round_3_intro)("round_3_task", round_3_task)("round_3_outro", round_3_outro);
  f("truckSound", truckSound)("wateringSound", wateringSound)("darkLayer", darkLayer)("coin", coin);
}

void TomatoGame1::StartGame() {
  tomatoGame1Car->StartGame();
  tomatoGame1Drag->Setup();
}

Task<> TomatoGame1::Introduction() {
  if (stageId == 0) PlayVoiceOver(intro);
  co_await tomatoGame1Car->MoveCar();
  MultiTouchManager::EnableMultiTouches(true);
  if (stageId < 2) tomatoGame1Drag->StartGame();
  if (stageId == 2) tomatoGame1Tap->StartGame();
  if (stageId == 3) FinalAction();
}

void TomatoGame1::StartNextRound() {
  Log("COMPLETED game 1");
  ++stageId;
  Introduction();
}

Task<> TomatoGame1::FinalAction() {
  Celebrate();
  co_await PlayVoiceOver(round_3_outro);
  co_await FadeTo(darkLayer, 0.3f, 0.4f);
  PlaySoundEffect(_commonGameSounds->FinalSoundEffect);
  coin->SetActive(true);
  const auto animator = coin->Get<Animator>();
  animator->Play("animation");
  co_await Seconds(ActionsUtils::AnimationTime(animator, "animation"));
  EndGame();
}

}  // namespace tomato::game1
