#include "episodes/gravity/game1/game.h"

namespace gravity::game1 {

static const Registered<GravityGame1> kGame("gravity.game1/GravityGame1");

void GravityGame1::Fields(FieldList& f) {
  f("_physics2DRaycaster", _physics2DRaycaster)("gravityGame1", gravityGame1)("gravityGame2", gravityGame2);
  f("bg_2", bg_2)("bg_3", bg_3)("rig", rig)("FinalAC", FinalAC)("fliesSoundEffect", fliesSoundEffect);
}

Task<> GravityGame1::Introduction() {
  co_await gravityGame1->Play();
  co_await GoTo(bg_2);
  EnableTouch(true);
  co_await gravityGame2->Play();
  co_await GoTo(bg_3);
  co_await FinalGameAnimation();
}

Task<> GravityGame1::GoTo(Ref<SceneObject> screen) {
  EnableTouch(false);
  co_await MoveYTo(_physics2DRaycaster->Object(), screen->Position().y, 2).Ease(Ease::InOutSine);
}

Task<> GravityGame1::FinalGameAnimation() {
  co_await Seconds(0.1f);
  rig->Play("action");
  PlaySoundEffect(fliesSoundEffect);
  Celebrate();
  co_await PlayVoiceOver(FinalAC);
  EndGame();
}

}  // namespace gravity::game1
