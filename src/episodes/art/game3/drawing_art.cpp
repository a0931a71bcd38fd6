#include "episodes/art/game3/drawing_art.h"

#include "engine/scene/camera.h"
#include "minigame/multi_touch_manager.h"

namespace art::game3 {

static const Registered<DrawingArt> kDrawingArt("art.game3/DrawingArt");

void DrawingArt::Fields(FieldList& f) {
  WandPainting::Fields(f);
  f("round_1_intro", round_1_intro)("round_1_task", round_1_task)("round_1_outro", outro);
  f("magicStickSound", magicStickSound);
  f("_recentTouchOnlyInput", _recentTouchOnlyInput);
}

void DrawingArt::StartGame() {
  MultiTouchManager::EnableMultiTouches(true);
  PlaySoundEffect(_commonGameSounds->SceneTransitionSound);
  HideWand();
}

Task<> DrawingArt::Introduction() {
  brush->SetActive(false);
  co_await PlayVoiceOver(round_1_intro);
  ShowWand();
  Run(OverallTurnOff());
}

Routine DrawingArt::OverallTurnOff() {
  co_await Seconds(0.4f);
  _enableTouch = true;
  PlayVoiceOver(round_1_task);
  StartHint();
}

std::optional<Vec2> DrawingArt::FingerInWorld(const Pointer&) const {
  if (!_recentTouchOnlyInput->MostRecentTouchActive()) return {};
  return Camera::Main()->ToWorld(_recentTouchOnlyInput->MostRecentTouch().place);
}

void DrawingArt::SoundWand(bool on) {
  StopSoundEffect(magicStickSoundId);
  if (on) magicStickSoundId = PlaySoundEffect(magicStickSound, true);
}

void DrawingArt::OnDestroyed() {
  WandPainting::OnDestroyed();
  SoundWand(false);
}

}  // namespace art::game3
