#include "minigame/kit/tap_hero.h"

#include "engine/physics/colliders.h"
#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"
#include "minigame/kit/takes_touch.h"

namespace minigame {
namespace {
const Registered<TapHero> kTapHero("minigame/TapHero");

// Whoever stopped to wave would glide on.
bool IsOnHisWay(const Actor& hero) {
  const std::string move = hero.Resting().move;
  return move == "walk" || move == "run";
}

bool TheChildPlays() {
  for (const auto& root : World::Now().Roots())
    for (const auto& part : root->GetBelow<Component>())
      if (const auto* game = dynamic_cast<const TakesTouch*>(&*part); game && game->TakesTouchNow()) return true;
  return false;
}
}  // namespace

void TapHero::Fields(FieldList& f) {
  f("plays", plays)("sounds", sounds)("pauseSeconds", pauseSeconds);
  f("isOpen", isOpen)("onlyInPlay", onlyInPlay)("onTapped", onTapped);
}

void TapHero::OnStart() {
  if (!Object().Get<Collider>()) Object().Add<BoxCollider>().trigger = true;
}

void TapHero::OnPointerDown(Pointer&) {
  if (isOpen) onTapped();
  const auto hero = Object().Get<Actor>();
  if (!isOpen || Time() < readyAt_ || !hero->IsResting() || IsOnHisWay(*hero)) return;
  if (onlyInPlay && !TheChildPlays()) return;
  readyAt_ = Time() + pauseSeconds;
  hero->React(plays);
  if (const ClipPtr sound = sounds.Next()) PlaySoundEffect(sound);
}

}  // namespace minigame
