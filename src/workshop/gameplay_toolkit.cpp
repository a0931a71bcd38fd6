/*
 * Gives scenes ready-made buttons, colour pulses, a melody and a lookup of clips by name. The
 * colour changes of PulseAnimationManager go through GoTo, which ends the running one first, so
 * the latest call decides the colour. Components take what the scene has wired, and the collider
 * and sprite fall back on those of their own object.
 */
#include "workshop/gameplay_toolkit.h"

namespace workshop {
namespace {
const Registered<ColliderButtonController> kColliderButtonController("workshop/ColliderButtonController");
const Registered<PulseAnimationManager> kPulseAnimationManager("workshop/PulseAnimationManager");
const Registered<GameplayMusicPlayer> kGameplayMusicPlayer("workshop/GameplayMusicPlayer");
}  // namespace

void ColliderButtonController::Fields(FieldList& f) {
  f("onPointerDown", onPointerDown)("onPointerUp", onPointerUp)("collider", collider);
  f.Does("Enable", &ColliderButtonController::Enable);
}

void ColliderButtonController::OnCreated() {
  if (!collider) collider = Object().Get<Collider>();
}

void ColliderButtonController::Enable(bool status) {
  // There may be no collider even after OnCreated has looked for one; then this does nothing.
  if (collider) collider->SetOn(status);
}

void PulseAnimationManager::Fields(FieldList& f) {
  f("pulsePeriod", pulsePeriod)("rend", rend)("startOnAwake", startOnAwake);
  f("baseColor", baseColor)("pulseColor", pulseColor)("endColor", endColor);
  f.Does("StartPulsating", &PulseAnimationManager::StartPulsating);
  f.Does("StopPulsating", &PulseAnimationManager::StopPulsating);
  f.Does("ReturnBaseColor", &PulseAnimationManager::ReturnBaseColor);
  f.Does("FinishWithPulseColor", &PulseAnimationManager::FinishWithPulseColor);
}

void PulseAnimationManager::OnCreated() {
  if (!rend) rend = Object().Get<Sprite>();
  if (startOnAwake) StartPulsating();
}
void PulseAnimationManager::OnStart() { rend->colour = baseColor; }

// The -1 repeats without end, so the pulse runs until StopPulsating or another GoTo ends it.
void PulseAnimationManager::StartPulsating() { GoTo(pulseColor).Ease(Ease::Linear).Loops(-1, Loop::ThereAndBack); }
void PulseAnimationManager::StopPulsating() { KillTweens(rend); }
void PulseAnimationManager::ReturnBaseColor() { GoTo(baseColor); }
void PulseAnimationManager::FinishWithPulseColor() { GoTo(endColor); }

// Without the stop an endless pulse would go on tinting the sprite against the new tween. One way
// takes half the period: with pulsePeriod 1 the colour arrives after 0.5 seconds, also for
// ReturnBaseColor and FinishWithPulseColor.
Tween PulseAnimationManager::GoTo(Colour colour) {
  StopPulsating();
  return TintTo(rend, colour, pulsePeriod / 2);
}

// Compares whole names in list order, so of two sounds with one name the later is never found.
ClipPtr SoundDatabase::GetSoundByName(const std::string& name) const {
  for (const Sound& sound : sounds)
    if (sound.soundName == name) return sound.clip;
  return nullptr;
}

void GameplayMusicPlayer::OnStart() {
  Object().Add<AudioSource>();
  const auto source = Object().Get<AudioSource>();  // the first one: the scene may have brought its own
  source->clip = FindClip("sounds/game-melody");
  source->Play();
}

}  // namespace workshop
