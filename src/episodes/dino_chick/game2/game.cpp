#include "episodes/dino_chick/game2/game.h"

#include "engine/physics/colliders.h"
#include "engine/screen/animator.h"
#include "minigame/kit/any_of.h"
#include "minigame/multi_touch_manager.h"

namespace dino_chick::game2 {

static const Registered<DinoChickGame2> kGame("dino_chick.game2/DinoChickGame2");

void DinoChickGame2::Fields(FieldList& f) {
  f("leaves", things)("leafTapSounds", leafTapSounds);
  f("intro", intro)("task", task)("outro", outro)("_time", hint.period);
}

Task<> DinoChickGame2::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoiceOver(intro);
  if (things.empty()) co_return;  // somebody could not wait
  PlayVoiceOver(task);
  StartHint();
}

void DinoChickGame2::StartHint() {
  hint.Start([this] { HintController::ShowHintInOnePoinWitoutMoving(things.front()->Child(0)->Position()); });
}

void DinoChickGame2::Right(Ref<SceneObject> leaf) {
  std::erase(things, leaf);  // what flies away can't be tapped again, and covers no other
  for (const auto& area : leaf->GetBelow<Collider>()) area->SetOn(false);
  PlaySoundEffect(AnyOf(leafTapSounds));
  leaf->Get<Animator>()->Play("animation");
  if (!things.empty()) return StartHint();
  hint.Stop();
  PlaySoundEffect(_commonGameSounds->FinalSoundEffect);
  OnGameEnded();
}

Task<> DinoChickGame2::OnGameEnded() {
  Celebrate();
  co_await PlayVoiceOver(outro);
  EndGame();
}

}  // namespace dino_chick::game2
