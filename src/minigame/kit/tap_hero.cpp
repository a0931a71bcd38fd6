#include "minigame/kit/tap_hero.h"

#include "engine/figure_actor.h"
#include "minigame/game_audio_manager.h"

namespace minigame {
namespace {
const Registered<TapHero> kTapHero("minigame/TapHero");
}  // namespace

void TapHero::Fields(FieldList& f) {
  f("plays", plays)("rests", rests)("track", track)("sounds", sounds)("pauseSeconds", pauseSeconds);
  f("isOpen", isOpen)("onTapped", onTapped);
}

void TapHero::OnPointerDown(Pointer&) {
  if (!isOpen || Time() < readyAt_) return;
  Pause();
  const auto hero = Object().Get<Actor>();
  hero->Play(track, plays);
  hero->Queue(track, rests, kLoop);
  if (const ClipPtr sound = sounds.Next()) PlaySoundEffect(sound);
  onTapped();
}

}  // namespace minigame
