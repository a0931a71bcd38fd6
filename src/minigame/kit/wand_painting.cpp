#include "minigame/kit/wand_painting.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "minigame/multi_touch_manager.h"

namespace minigame {
namespace {
constexpr float kAtTheWand = 0.1f;  // world units, to each side: the finger holds it at once
constexpr float kToTheFingerSeconds = 0.1f;
constexpr float kFollowSeconds = 0.025f;
constexpr float kFinishedSeconds = 0.5f;  // until the finished picture is seen
}  // namespace

void WandPainting::Fields(FieldList& f) {
  f("_texture", _texture)("textureToReplace", textureToReplace)("_counter", _counter)("colored", colored);
  f("maskParent", maskParent)("magicStick", magicStick)("brush", brush)("starsParticle", starsParticle);
  f("getSound", getSound)("finalSound", finalSound);
  hint.Fields(f);
}

void WandPainting::HideWand() { WandPicture()->colour = kWhite.WithAlpha(0); }
void WandPainting::ShowWand() { FadeTo(WandPicture(), 1, 0.3f); }

void WandPainting::OnStart() {
  _texture->Begin(textureToReplace);  // takes longer than a frame: later it would be seen
  CommonGameClass::OnStart();
}

// ---- the finger

void WandPainting::OnPointerDown(Pointer& finger) {
  const auto place = FingerInWorld(finger);
  finger.isEarly = !_enableTouch || !place;
  if (finger.isEarly) return;
  Log("Touched");
  StopHint();
  PlaySoundEffect(getSound);
  Take(*place);
  Shine(IsOnPicture(finger), *place);
}

void WandPainting::OnDrag(Pointer& finger) {
  if (_enableTouch && finger.MayTakeNow()) OnPointerDown(finger);
  const auto place = FingerInWorld(finger);
  if (!_enableTouch || !place || !isDraggable) return;
  StopHint();
  Shine(IsOnPicture(finger), *place);
  MoveTo(magicStick, *place, kFollowSeconds);
  const float left = LeftToPaint(_counter);
  Log(std::to_string(left));
  if (IsColoured(left)) isGameEnded = true;
}

void WandPainting::OnPointerUp(Pointer&) {
  if (!_enableTouch) return;
  StartHint();
  Shine(false);
  EndStroke();
}

// What the last stroke has painted counts, too.
Task<> WandPainting::EndStroke() {
  co_await Seconds(2 * kFollowSeconds);  // the wand comes after the finger
  co_await NextFrame();
  if (IsColoured(LeftToPaint(_counter))) isGameEnded = true;
  if (_enableTouch && isGameEnded) CheckGameEnded();
}

std::optional<Vec2> WandPainting::FingerInWorld(const Pointer& finger) const {
  return Camera::Main()->ToWorld(finger.place);
}

// Between the place where it was left and the finger it does not paint.
void WandPainting::Take(Vec2 place) {
  const Vec2 way = place - magicStick->Position().XY();
  KillTweens(magicStick);
  isDraggable = false;
  brush->SetActive(false);
  if (std::max(std::fabs(way.x), std::fabs(way.y)) > kAtTheWand) {
    MoveTo(magicStick, place, kToTheFingerSeconds).Then({this, &WandPainting::StartStroke});
  } else {
    magicStick->SetPosition(place);
    StartStroke();
  }
}

void WandPainting::StartStroke() {
  isDraggable = true;
  _texture->SetOn(true);
  brush->SetActive(true);
}

void WandPainting::Shine(bool on, Vec2 place) {
  if (on) starsParticle->emitter.settings.shapePlace = starsParticle->Object().FromWorld(place);
  if (on == _isParticlesEnabled) return;
  _isParticlesEnabled = on;
  on ? starsParticle->Play() : starsParticle->Stop();
  SoundWand(on);
}

// ---- the end

void WandPainting::CheckGameEnded() {
  Log(isGameEnded ? "True" : "False");
  FadeTo(colored, 1, kFinishedSeconds);
  _enableTouch = false;
  ActionOnDrawnEnd();
  KillTweens(magicStick);  // it may be on its way to a finger
  brush->SetActive(false);
}

Task<> WandPainting::ActionOnDrawnEnd() {
  Shine(false);
  StopHint();
  PlaySoundEffect(finalSound);
  FadeTo(WandPicture(), 0, kFinishedSeconds);
  Celebrate();
  co_await Seconds(std::max(kFinishedSeconds, static_cast<float>(finalSound->Seconds())));
  Object().Get<BoxCollider>()->SetOn(false);
  if (maskParent) Destroy(maskParent);
  co_await PlayVoiceOver(outro);
  MultiTouchManager::EnableMultiTouches(false);
  EndGame();
}

}  // namespace minigame
