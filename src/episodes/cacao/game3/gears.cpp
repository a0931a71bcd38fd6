#include "episodes/cacao/game3/gears.h"

#include "episodes/cacao/game3/conveyor.h"
#include "minigame/hint_controller.h"

namespace cacao::game3 {

static const Registered<CacaoGame3Mini2> kGears("cacao.game3/CacaoGame3Mini2");

void CacaoGame3Mini2::Fields(FieldList& f) {
  f("_trashItems", things)("imageForTransition", imageForTransition)("gearAnimator", gearAnimator);
  f("episodeCacaoGame3Mini1", episodeCacaoGame3Mini1)("round_1_task", round_1_task)("round_1_outro", round_1_outro);
  f("gearsSound", gearsSound)("_timerDuration", hint.period);
}

Task<> CacaoGame3Mini2::ShowCurrentStage() {
  co_await FadeTo(imageForTransition, 1, 0.5f);
  Camera::Main()->Object().SetPosition(Vec2{Object().Position().x, 0});
  FadeTo(imageForTransition, 0, 0.5f);
}

Task<> CacaoGame3Mini2::Introduction() {
  gearAnimator->Play("gear-down");
  co_await PlayVoiceOver(round_1_task);
  if (!things.empty())
    hint.Start([this] { HintController::ShowHintInOnePoinWitoutMoving(things.front()->Position()); });
}

void CacaoGame3Mini2::Right(Ref<SceneObject> trash) {
  std::erase(things, trash);
  ActionOnTapTrash(trash);
}

Task<> CacaoGame3Mini2::ActionOnTapTrash(Ref<SceneObject> trash) {
  const bool isLast = things.empty();
  if (isLast) hint.Stop();
  PlaySoundEffect(_commonGameSounds->RightSoundEffect);
  co_await ScaleTo(trash, 1.1f, 0.15f);
  ScaleTo(trash, 0.9f, 0.3f);
  FadeTo(trash->Get<Sprite>(), 0, 0.25f);
  co_await Seconds(0.3f);
  trash->SetActive(false);
  if (!isLast) co_return;
  PlaySoundEffect(gearsSound);
  gearAnimator->Play("gear-working");
  co_await PlayVoiceOver(round_1_outro);
  episodeCacaoGame3Mini1->ShowCurrentStage();
}

}  // namespace cacao::game3
