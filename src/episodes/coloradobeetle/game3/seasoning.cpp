#include "episodes/coloradobeetle/game3/seasoning.h"

#include "minigame/actions_utils.h"

namespace coloradobeetle::game3 {

static const Registered<ColoradoBeetleGame3Mini4> kMini4("coloradobeetle.game3/ColoradoBeetleGame3Mini4");

void ColoradoBeetleGame3Mini4::Launch(Ref<ColoradoBeetleGame3> gameController) {
  ColoradoBeetleGame3Stage::Launch(gameController);
  PlayAnimation();
}

Task<> ColoradoBeetleGame3Mini4::PlayAnimation() {
  co_await Seconds(3);
  animator->Play("taste-animation");
  co_await Seconds(ActionsUtils::AnimationTime(animator, "taste-animation") - 1);
  for (const auto& stream : std::vector(particles)) {
    co_await Seconds(0.5f);
    stream->Stop();
  }
  for (const auto& grains : saltAndPepperParent->Children()) FadeTo(grains->Get<Sprite>(), 1, 0.3f);
  co_await Seconds(1);
  Celebrate();
  co_await PlayVoiceOver(intro);
  End();
}

void ColoradoBeetleGame3Mini4::Fields(FieldList& f) {
  f("animator", animator)("particles", particles)("saltAndPepperParent", saltAndPepperParent);
  f("intro", intro);
}

}  // namespace coloradobeetle::game3
