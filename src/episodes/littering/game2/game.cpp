#include "episodes/littering/game2/game.h"

namespace littering::game2 {

static const Registered<LitteringGame2> kGame("littering.game2/LitteringGame2");

Task<> LitteringGame2::Introduction() {
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intro_1);
  co_await PlayVoiceOver(intro_2);
  co_await game1->Play();

  co_await PlayVoiceOver(round_intro_2);
  PlayVoiceOver(round_task_2);
  co_await game2->Play();

  Celebrate();
  co_await PlayVoiceOver(outro_outro_2);
  EndGame();
}

void LitteringGame2::Fields(FieldList& f) {
  f("game1", game1)("game2", game2)("intro_1", intro_1)("intro_2", intro_2);
  f("round_intro_2", round_intro_2)("round_task_2", round_task_2)("outro_outro_2", outro_outro_2);
}

}  // namespace littering::game2
