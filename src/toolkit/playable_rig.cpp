/*
 * Plays the action figure on a tap and goes back to the idle one when it ends. isPlaying_ goes up
 * before the action starts and comes down in EndAction, which is what makes taps in between do
 * nothing.
 */
#include "toolkit/playable_rig.h"

#include "toolkit/sound_player.h"

namespace toolkit {

static const engine::Registered<PlayableRig> kPlayableRig("toolkit/PlayableRig");

void PlayableRig::Fields(engine::FieldList& f) { f("idleKey", idleKey)("actionKey", actionKey)("soundTap", soundTap); }

void PlayableRig::OnStart() { PlayIdle(); }

void PlayableRig::OnClick(engine::Pointer&) {
  if (isPlaying_) return;
  isPlaying_ = true;
  PlayTapSound();
  Skeleton().Play(0, actionKey)->onEnd.Add({this, [this](const engine::FigurePlay&) { EndAction(); }});
}

void PlayableRig::EndAction() {
  isPlaying_ = false;
  PlayIdle();
}

void PlayableRig::PlayIdle() {
  // An empty key means there is no idle figure, so the track is emptied instead.
  if (idleKey.empty())
    Skeleton().Empty(0, 0);
  else
    Skeleton().Play(0, idleKey, engine::kLoop);
}

void PlayableRig::PlayTapSound() {
  if (soundTap) Object().Get<SoundPlayer>()->PlayClickSound();
}

}  // namespace toolkit
