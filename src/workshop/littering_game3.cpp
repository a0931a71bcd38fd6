#include "workshop/littering_game3.h"

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/scene/tweens.h"
#include "minigame/actions_utils.h"
#include "minigame/kit/fade_all.h"

namespace workshop {

using namespace engine;

static const Registered<LitteringGame3> kLitteringGame3("workshop/LitteringGame3");

constexpr std::size_t kFirstWindow = 10, kWindow = 4, kEndsBefore = 7;  // vertices
constexpr float kReach = 0.12f;                                         // a part of half the screen's height
constexpr const char *kBusy = "busy-object", *kInstalled = "object-installed", *kFree = "Untagged";

void LitteringGame3::Fields(FieldList& f) {
  f("road", road)("pointer", pointer).Does("AnimatePointer", &LitteringGame3::AnimatePointer);
  f.Does("Begin", &LitteringGame3::Begin);
}

void LitteringGame3::OnStart() {
  for (const auto& sprite : Object().GetBelow<Sprite>()) sprite->SetAlpha(0);
  bezierPositions = Path(road, 0.25f).Placed(Object().ToWorld()).Vertices();
  marker_ = pointer;
  pointer->GetOrAdd<BoxCollider>();
  pointer->SetPosition(bezierPositions.front());
  InitialSetupNextPoses();
  SetTouchEnabled(false);
}

void LitteringGame3::InitialSetupNextPoses() {
  nextPosId = 1;
  const auto first = bezierPositions.begin() + 1;
  nextSetOfPoses.assign(first, first + std::min(bezierPositions.size() - 1, kFirstWindow));
}

void LitteringGame3::FadeAll(float alpha) { minigame::FadeAll(Object(), alpha, alpha > 0 ? 0.5f : 0.3f); }

Routine LitteringGame3::Introduction(Callback<> onGameCompleted) {
  onCompleteGame = onGameCompleted;
  FadeAll(1);
  co_await Seconds(0.5f);
  AnimatePointer();
  SetTouchEnabled(true);
}

void LitteringGame3::SetTouchEnabled(bool enabled) { marker_->Get<BoxCollider>()->SetOn(enabled); }

void LitteringGame3::AnimatePointer() {
  KillTweens(marker_);
  ScaleTo(marker_, 1.1f, 1).Ease(Ease::InOutSine).Loops(-1, Loop::ThereAndBack);
}

void LitteringGame3::OnPointerDown(Pointer&) {
  pointer = marker_;
  if (pointer->tag != kBusy && pointer->tag != kInstalled) KillTweens(pointer);
}

void LitteringGame3::OnDrag(Pointer& finger) {
  if (!pointer || pointer->tag == kBusy || pointer->tag == kInstalled || !pointer->Get<BoxCollider>()->IsOn()) return;
  const Vec2 place = Camera::Main()->ToWorld(finger.place);
  const float reach = kReach * minigame::ActionsUtils::GetScreenSizeInWorld().y;
  for (std::size_t i = 0; i < nextSetOfPoses.size(); ++i) {
    const Vec2 reached = nextSetOfPoses[i];
    if (Distance(place, reached) >= reach) continue;
    nextPosId += i;
    nextSetOfPoses.clear();
    if (nextPosId + kEndsBefore >= bezierPositions.size()) {
      SetTouchEnabled(false);
      ActionOnTarget();
      return;
    }
    const auto next = bezierPositions.begin() + static_cast<std::ptrdiff_t>(nextPosId);
    nextSetOfPoses.assign(next, next + kWindow);
    KillTweens(pointer);
    MoveTo(pointer, reached, 0.1f);
  }
}

void LitteringGame3::OnPointerUp(Pointer&) {
  if (isGameEnded || !pointer) return;
  if (nextSetOfPoses.empty()) {
    SetTouchEnabled(false);
    ActionOnTarget();
    return;
  }
  AnimatePointer();
  pointer->tag = kBusy;
  MoveTo(pointer, bezierPositions.front(), 0.2f).Then({this, [back = pointer] { back->tag = kFree; }});
  InitialSetupNextPoses();
  pointer = nullptr;
}

Task<> LitteringGame3::ActionOnTarget() {
  if (std::exchange(isGameEnded, true)) co_return;
  KillTweens(marker_);
  MoveTo(marker_, bezierPositions.back(), 0.3f);
  co_await Seconds(0.3f);
  if (const auto sprite = marker_->Get<Sprite>()) FadeTo(sprite, 0, 0.3f);
  co_await Seconds(0.5f);
  FadeAll(0);
  co_await Seconds(0.8f);
  onCompleteGame();
}

}  // namespace workshop
