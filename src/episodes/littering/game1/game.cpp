#include "episodes/littering/game1/game.h"

namespace littering::game1 {

static const Registered<LitteringGame1> kGame("littering.game1/LitteringGame1");

Task<> LitteringGame1::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intro);
  for (roundID = 0; roundID < 3; ++roundID) co_await StartNextRound();
  co_await environment->MoveToFinalScene(roundID);
  ThrowConfetti();
  PlaySoundEffect(finalSoundEffect_1);
  co_await Seconds(finalSoundEffect_1->Seconds() / 2);
  co_await PlayVoiceOver(outro);
  EndGame();
}

Task<> LitteringGame1::StartNextRound() {
  co_await environment->MoveToNextScene(roundID);
  const Task<> round = roundID == 0 ? game1->Play() : roundID == 1 ? game2->Play() : game3->Play();
  EnableTouch(true);
  co_await round;
  EnableTouch(false);
  if (roundID == 2) co_return;  // the party is near
  PlaySoundEffect(funPexo);
  AnimateRig(environment->pexo, {"fun", "idle"}, kTrack, kLoop);
  co_await Seconds(Figure::Seconds("fun"));
}

void LitteringGame1::Fields(FieldList& f) {
  f("_physics2DRaycaster", _physics2DRaycaster)("environment", environment);
  f("game1", game1)("game2", game2)("game3", game3);
  f("intro", intro)("outro", outro)("funPexo", funPexo)("finalSoundEffect_1", finalSoundEffect_1);
}

}  // namespace littering::game1
