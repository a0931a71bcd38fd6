#include "episodes/babytooth/game1/clearing.h"

#include <algorithm>
#include <utility>

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "engine/screen/paint_surface.h"
#include "minigame/actions_utils.h"
#include "minigame/game_audio_manager.h"
#include "minigame/kit/way_of_finger.h"
#include "toolkit/device/screen_utils.h"

namespace babytooth::game1 {
using namespace minigame;
namespace {

const Registered<BabyToothClearing> kClearing("babytooth.game1/BabyToothClearing");

constexpr int kTrack = 1;

}  // namespace

void BabyToothClearing::Fields(FieldList& f) {
  f("brush", brush)("points", points)("webs", webs)("brushSound", brushSound);
}

Task<> BabyToothClearing::StartGame() {
  isOpen_ = true;
  Object().Get<PaintSurface>()->SetOn(true);
  co_await isWiped_;
  co_await ActionOnDrawnEnd();
}

// ---- fingers

void BabyToothClearing::OnUpdate() {
  if (!isOpen_) return;
  const bool wipes = Wipe();
  isOpen_ = reached_.size() + 1 < points.size();  // one point may be missed
  (wipes && isOpen_) ? StartBrush() : StopBrush();
  if (!isOpen_) isWiped_.Set();
}

// Tells whether a finger is on the dust.
bool BabyToothClearing::Wipe() {
  bool wipes = false;
  for (const Touch& touch : Input::Now().Touches()) {
    const Vec2 place = Camera::Main()->ToWorld(touch.place);
    for (const Vec2 passed : WayOfFinger(touch, 0.25f)) CheckForPoints(passed);
    if (touch.phase >= TouchPhase::Ended || !Object().Get<Collider>()->Contains(place)) continue;
    wipes = true;
    brush->Object().SetPosition(place);
  }
  return wipes;
}

void BabyToothClearing::CheckForPoints(Vec2 place) {
  const float near = 0.1f * ActionsUtils::getScreenSizeInPoints(1).x;
  for (const auto& point : points)
    if (Distance(point->Position().XY(), place) < near && std::ranges::find(reached_, point) == reached_.end())
      reached_.push_back(point);
}

void BabyToothClearing::StartBrush() {
  if (brushSoundId_ != -1) return;
  brushSoundId_ = PlaySoundEffect(brushSound, true);
  brush->Play(kTrack, "action", kLoop);
}

void BabyToothClearing::StopBrush() {
  if (brushSoundId_ == -1) return;
  StopSoundEffect(std::exchange(brushSoundId_, -1));
  brush->Play(kTrack, "stop");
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
