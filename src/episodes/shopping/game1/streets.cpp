#include "episodes/shopping/game1/streets.h"

#include "minigame/extensions.h"

namespace shopping::game1 {

static const Registered<ShoppingGame1NavAgent> kNavAgent("shopping.game1/ShoppingGame1NavAgent");
static const Registered<ShoppingGame1Road> kRoad("shopping.game1/ShoppingGame1Road");
static const Registered<ShoppinGame1BarrierRig> kBarrier("shopping.game1/ShoppinGame1BarrierRig");
static const Registered<RouteHint> kHint("shopping.game1/ShoppingGame1Hint");

constexpr int kTrack = 1;

void ShoppingGame1NavAgent::StartHappyAnimation() {
  for (const auto& rig : rigs) AnimateRig(rig, {happyAnimation, "idle"}, kTrack, kLoop);
}

void ShoppingGame1Road::OnTriggerEnter(Collider& other) {
  if (other.Object().tag != "Player") return;
  _simpleRoad->SetActive(false);
  _markupRoad->SetActive(true);
}

void ShoppinGame1BarrierRig::OnTriggerEnter(Collider& other) {
  if (other.Object().tag == "Player" && !_isActive) Play();
}

Task<> ShoppinGame1BarrierRig::Play() {
  _isActive = true;
  _skeleton->Play(kTrack, _animation);
  PlaySoundEffect(_audioClip);
  co_await Seconds(2.5f);
  _isActive = false;
}

}  // namespace shopping::game1
