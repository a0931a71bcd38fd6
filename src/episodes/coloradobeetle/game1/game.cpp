#include "episodes/coloradobeetle/game1/game.h"

#include "minigame/multi_touch_manager.h"

namespace coloradobeetle::game1 {

static const Registered<ColoradoBeetleGame1> kGame("coloradobeetle.game1/ColoradoBeetleGame1");

void ColoradoBeetleGame1::Fields(FieldList& f) {
  WandPainting::Fields(f);
  f("round_1_intro", round_1_intro)("round_1_task", round_1_task)("round_1_outro", outro);
  f("sceneTransitionSound", sceneTransitionSound)("magicStickSound", magicStickSound);
}

void ColoradoBeetleGame1::StartGame() {
  PlaySoundEffect(sceneTransitionSound);
  HideWand();
  magicStickSound->loop = true;
  magicStickSound->muted = true;
  magicStickSound->Play();
}

Task<> ColoradoBeetleGame1::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoiceOver(round_1_intro);
  ShowWand();
  _enableTouch = true;
  PlayVoiceOver(round_1_task);
  StartHint();
}

}  // namespace coloradobeetle::game1
