/*
 * Loops an idle animation on a figure and answers a click with one action animation and, if
 * wanted, a sound. OnClick sets _isPlaying and EndAction clears it, so clicks during the action do
 * nothing.
 */
#include "workshop/playable_rig.h"

#include "engine/physics/colliders.h"
#include "toolkit/sound/sound_player.h"

namespace workshop {

static const engine::Registered<PlayableRig> kPlayableRig("workshop/PlayableRig");

void PlayableRig::Fields(engine::FieldList& f) {
  f("idleKey", _idleKey)("actionKey", _actionKey)("soundTap", _soundTap);
}

void PlayableRig::OnStart() {
  if (!Object().Get<engine::Collider>()) Object().Add<engine::BoxCollider>();  // or no finger would reach it
  Object().Get<engine::Collider>()->trigger = true;
  PlayIdle();
}

void PlayableRig::OnClick(engine::Pointer&) {
  if (_isPlaying) return;
  _isPlaying = true;
  PlayTapSound();
  // Idle and action share track 0, so the action replaces the idle loop, and its end has to start
  // that again.
  Skeleton().Play(0, _actionKey)->onEnd.Add({this, [this](const engine::FigurePlay&) { EndAction(); }});
}

void PlayableRig::EndAction() {
  _isPlaying = false;
  PlayIdle();
}

void PlayableRig::PlayIdle() {
  if (_idleKey.empty()) Skeleton().Empty(0, 0);
  else Skeleton().Play(0, _idleKey, engine::kLoop);
}

void PlayableRig::PlayTapSound() {
  if (_soundTap) Object().Get<toolkit::SoundPlayer>()->PlayClickSound();
}

}  // namespace workshop
