#include "episodes/babytooth/game1/clearing.h"

#include <algorithm>

#include "engine/camera.h"
#include "minigame/actions_utils.h"
#include "minigame/game_audio_manager.h"
#include "toolkit/device/screen_utils.h"

namespace babytooth::game1 {
using namespace minigame;
namespace {

const Registered<BabyToothClearing> kClearing("babytooth.game1/BabyToothClearing");

constexpr int kTrack = 1;

}  // namespace

void BabyToothClearing::Fields(FieldList& f) {
  f("brush", brush)("wiper", wiper)("points", points)("webs", webs)("brushSound", brushSound);
}

void BabyToothClearing::OnCreated() { wiper->SetActive(false); }

Task<> BabyToothClearing::StartGame() {
  isOpen_ = true;
  co_await isWiped_;
  co_await ActionOnDrawnEnd();
}

// ---- the finger

void BabyToothClearing::OnPointerDown(Pointer& finger) {
  if (!isOpen_) return;
  StopBrush();
  brushSoundId_ = PlaySoundEffect(brushSound, true);
  brush->Play(kTrack, "action", kLoop);
  Wipe(finger);
}

void BabyToothClearing::OnDrag(Pointer& finger) {
  if (!isOpen_ || brushSoundId_ == -1) return;
  if (finger.hit.Get() == &Object()) Wipe(finger);
  else wiper->SetActive(false);  // where it comes back a new stroke begins
}

void BabyToothClearing::OnPointerUp(Pointer&) {
  if (isOpen_) StopBrush();
}

void BabyToothClearing::StopBrush() {
  StopSoundEffect(brushSoundId_);
  brushSoundId_ = -1;
  brush->Play(kTrack, "stop");
  wiper->SetActive(false);
}

void BabyToothClearing::Wipe(const Pointer& finger) {
  const Vec2 place = Camera::Main()->ToWorld(finger.place);
  KillTweens(brush->Object());
  brush->Object().SetPosition(place);
  wiper->SetPosition(place);
  wiper->SetActive(true);
  CheckForPoints(place);
}

// One point may be missed.
void BabyToothClearing::CheckForPoints(Vec2 place) {
  const float near = 0.1f * ActionsUtils::getScreenSizeInPoints(1).x;
  for (const auto& point : points)
    if (Distance(point->Position().XY(), place) < near && std::ranges::find(reached_, point) == reached_.end())
      reached_.push_back(point);
  if (reached_.size() + 1 < points.size()) return;
  isOpen_ = false;
  StopBrush();
  isWiped_.Set();
}

// ---- the rest

Task<> BabyToothClearing::ActionOnDrawnEnd() {
  FadeTo(Object().Get<Sprite>(), 0, 0.3f);
  co_await Seconds(0.3f);
  const Vec2 second = webs[1]->Get<Sprite>()->Size();
  co_await BrushAway(webs[0], {});
  co_await BrushAway(webs[1], {0.2f * second.x, -0.3f * second.y});
  MoveTo(brush->Object(), Vec2{0, EngineUtils::ScreenUtils::ScreenWidth(1.4f)}, 0.5f).Ease(Ease::InBack);
  co_await Seconds(0.5f);
}

Task<> BabyToothClearing::BrushAway(Ref<SceneObject> web, Vec2 beside) {
  MoveTo(brush->Object(), web->Position().XY() + beside, 0.5f).Ease(Ease::OutBack);
  co_await Seconds(0.5f);
  brushSoundId_ = PlaySoundEffect(brushSound);
  brush->Play(kTrack, "action");
  brush->Queue(kTrack, "stop")->mixSeconds = 0.2f;
  const float seconds = Figure::Seconds("action");
  FadeTo(web->Get<Sprite>(), 0, seconds);
  co_await Seconds(seconds);
  StopSoundEffect(brushSoundId_);
}

}  // namespace babytooth::game1
