#include "episodes/babytooth/game2/game.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "minigame/actions_utils.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/multi_touch_manager.h"
#include "toolkit/scene/scene_transition.h"

namespace babytooth::game2 {
namespace {

const Registered<BabyToothGame2> kGame("babytooth.game2/BabyToothGame2");

constexpr int kTrack = 1;

}  // namespace

void BabyToothGame2::Fields(FieldList& f) {
  f("teeth", teeth)("bacteria", bacteria)("brush", brush)("_recentTouchOnlyInput", _recentTouchOnlyInput);
  f("game_2", game_2)("first", first)("second", second)("third", third)("fourth", fourth);
  f("intro", intro)("round_bacterium_task", round_bacterium_task)("round_1_intro", round_1_intro);
  f("round_1_task", round_1_task)("round_2_intro", round_2_intro)("brushSound", brushSound);
  f("bacteriumSounds", bacteriumSounds)("_timerDuration", hint.period);
}

Task<> BabyToothGame2::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await Seconds(1);
  co_await PlayVoiceOver(intro);
  PlayVoiceOver(round_bacterium_task);
  co_await ChaseBacteria();
  co_await BrushTeeth();
  co_await AllToothesAreCleared();
}

// ---- microbes

Task<> BabyToothGame2::ChaseBacteria() {
  hint.showsWhile = [this] { return static_cast<bool>(shown_); };
  hint.Start([this] {
    isHintShown_ = true;
    HintController::ShowHintInOnePoinWitoutMoving(shown_->Position());
  });
  while (!bacteria.empty()) co_await ShowBakterium(AnyOf(bacteria));
  hint.Stop();
}

// It looks out for a while. When nobody taps it, it comes back later, behind any tooth.
Task<> BabyToothGame2::ShowBakterium(Ref<SceneObject> bacterium) {
  const auto tooth = AnyOf(teeth);
  const Vec2 behind = tooth->Object().Position().XY();
  bacterium->SetPosition(behind);
  bacterium->SetAngle(tooth->IsTop() ? 180 : 0);
  bacterium->SetActive(true);
  co_await MoveYTo(bacterium, behind.y * (tooth->IsTop() ? 0.2f : 0.3f), 0.7f).Ease(Ease::OutBack);
  shown_ = bacterium;
  const double hidesAt = World::Now().Time() + 3;
  co_await Until([=, this] { return !shown_ || (World::Now().Time() >= hidesAt && !isHintShown_); });

  if (shown_) {
    shown_ = nullptr;
    co_await MoveYTo(bacterium, behind.y, 0.7f).Ease(Ease::InBack);
    bacterium->SetActive(false);
    co_await Seconds(1);
  } else {
    co_await Seconds(Figure::Seconds("tap"));
    bacterium->SetActive(false);
  }
}

void BabyToothGame2::OnPointerDown(Pointer& finger) {
  if (!shown_ || finger.pressHit != shown_) return;
  PlaySoundEffect(AnyOf(bacteriumSounds));
  shown_->GetBelow<Actor>().front()->Play(kTrack, "tap");
  ScaleTo(shown_, 0, Figure::Seconds("tap")).Ease(Ease::InBack);
  std::erase(bacteria, shown_);
  shown_ = nullptr;
  isHintShown_ = false;
  hint.Restart();
}

// ---- brushing

Task<> BabyToothGame2::BrushTeeth() {
  isBrushing_ = true;
  hint.showsWhile = {};
  hint.repeat = 4.3f;  // the hand is on its way for a while
  hint.Start([this] {
    hint.period = 3;  // from now on it comes sooner
    HintController::ShowHintZigZag(first, second, third, fourth, 0.5f, 2);
  });
  co_await PlayVoiceOver(round_1_intro);
  PlayVoiceOver(round_1_task);
  brush->timeScale = 1.2f;
  if (brushSoundId_ == -1) MoveTo(brush->Object(), Vec2{}, 1).Ease(Ease::OutBack);
  co_await Until([this] { return std::ranges::all_of(teeth, [](const auto& tooth) { return tooth->IsClean(); }); });
  isBrushing_ = false;
  hint.Stop();
  StopBrushAnimation();
}

void BabyToothGame2::OnLateUpdate() {
  if (!isBrushing_) return;
  const Touch touch = _recentTouchOnlyInput->MostRecentTouch();
  if (!_recentTouchOnlyInput->MostRecentTouchActive()) StopBrushAnimation();
  else if (touch.phase != TouchPhase::Began) HandleLatestTouch(Camera::Main()->ToWorld(touch.place));
}

void BabyToothGame2::HandleLatestTouch(Vec2 place) {
  const auto object = Ref<SceneObject>(brush->Object());
  KillTweens(object);
  MoveTo(object, place, ActionsUtils::GetAnimationBetweenObjects(object->Position(), place, 5)).Ease(Ease::OutSine);
  if (brushSoundId_ == -1) {
    brushSoundId_ = PlaySoundEffect(brushSound, true);
    brush->Play(kTrack, "action", kLoop);
  }
  hint.Restart();
  const auto collider = TopmostColliderAt(place);
  const auto tooth = collider ? collider->Object().Get<BabyToothState>() : nullptr;
  if (!tooth) return;
  object->SetScale({1, tooth->IsTop() ? -1.0f : 1.0f});
  tooth->PlayBubble();
  tooth->ShowBubble(place);
}

void BabyToothGame2::StopBrushAnimation() {
  if (brushSoundId_ == -1) return;
  StopSoundEffect(brushSoundId_);
  brushSoundId_ = -1;
  brush->Empty(kTrack);
}

Task<> BabyToothGame2::AllToothesAreCleared() {
  Log("All teeth cleared");
  MoveTo(brush->Object(), Vec2{2 * ActionsUtils::GetScreenSizeInWorld().x, 0}, 1).Ease(Ease::InBack);
  co_await Seconds(0.5f);
  if (round_2_intro) co_await PlayVoiceOver(round_2_intro);
  PlaySoundEffect(_commonGameSounds->AppearanceSoundEffect);
  co_await toolkit::SceneTransition::_instance().TransitionFadeInOut();
  game_2->SetActive(true);
  Object().SetActive(false);
}

}  // namespace babytooth::game2
