#include <algorithm>

#include "engine/physics/colliders.h"
#include "episodes/tomato/game1/game.h"
#include "minigame/hint_controller.h"

namespace tomato::game1 {
namespace {
const Registered<TomatoGame1Tap> kTap("tomato.game1/TomatoGame1Tap");
}

void TomatoGame1Tap::Fields(FieldList& f) {
  f("mainGame", mainGame)("rigs", rigs)("box", boxes)("_timerDuration", hint.period);
}

void TomatoGame1Tap::StartGame() {
  for (const auto& rig : rigs) rig->Get<Collider>()->SetOn(true);
  Introduction();
}

Task<> TomatoGame1Tap::Introduction() {
  co_await PlayVoiceOver(mainGame->round_3_intro);
  if (!NextPlant()) co_return;  // a quick child
  co_await PlayVoiceOver(mainGame->round_3_task);
  if (harvestCounter < rigs.size()) hint.Start([this] { ShowHint(); });
}

void TomatoGame1Tap::OnClick(Pointer& finger) {
  const auto plant = std::ranges::find(rigs, finger.hit);
  if (plant == rigs.end() || finger.hit != finger.pressHit || !(*plant)->Get<Collider>()->IsOn()) return;
  for (const auto& box : boxes)
    if (box->name == (*plant)->tag) OnTapAction(*plant, box);
}

Task<> TomatoGame1Tap::OnTapAction(Ref<SceneObject> plant, Ref<SceneObject> box) {
  plant->Get<Collider>()->SetOn(false);
  SetOrderOfAll(plant, 100 - static_cast<int>(harvestCounter));
  PlaySoundEffect(mainGame->_commonGameSounds->FliesSoundEffect);
  JumpTo(plant, box->Position(), 3, 1, 0.8f);
  ScaleTo(plant, 1.2f, 0.4f).Ease(Ease::InSine).Then([plant] { ScaleTo(plant, 0, 0.4f).Ease(Ease::OutSine); });
  co_await Seconds(0.8f);
  for (const auto& fruit : box->Children())
    if (fruit->name == "fruit") fruit->SetActive(true);
  co_await Seconds(0.6f);
  if (++harvestCounter < rigs.size()) co_return;
  hint.Stop();
  mainGame->StartNextRound();
}

void TomatoGame1Tap::ShowHint() {
  if (const auto plant = NextPlant())
    HintController::ShowHintInOnePoinWitoutMoving(plant->Position() + Vec3{0, 1.2f, 0});
}

Ref<SceneObject> TomatoGame1Tap::NextPlant() const {
  const auto ripe = std::ranges::find_if(rigs, [](const auto& rig) { return rig->template Get<Collider>()->IsOn(); });
  return ripe == rigs.end() ? nullptr : *ripe;
}

}  // namespace tomato::game1
