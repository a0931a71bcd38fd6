#include "minigame/kit/tap_hero.h"

#include "engine/physics/colliders.h"
#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"

namespace minigame {
namespace {
const Registered<TapHero> kTapHero("minigame/TapHero");
}  // namespace

void TapHero::Fields(FieldList& f) {
  f("plays", plays)("sounds", sounds)("pauseSeconds", pauseSeconds);
  f("isOpen", isOpen)("onTapped", onTapped);
}

void TapHero::OnStart() {
  if (!Object().Get<Collider>()) Object().Add<BoxCollider>().trigger = true;
}

void TapHero::OnPointerDown(Pointer&) {
  const auto hero = Object().Get<Actor>();
  if (!isOpen || Time() < readyAt_ || !hero->IsResting()) return;
  Pause();
  hero->React(plays);
  if (const ClipPtr sound = sounds.Next()) PlaySoundEffect(sound);
  onTapped();
}

}  // namespace minigame
