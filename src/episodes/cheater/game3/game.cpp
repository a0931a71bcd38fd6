#include "episodes/cheater/game3/game.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/pictures/sprite.h"
#include "minigame/actions_utils.h"
#include "minigame/hint_controller.h"
#include "minigame/multi_touch_manager.h"

namespace cheater::game3 {
namespace {

const Registered<CheaterGame3> kGame("cheater.game3/CheaterGame3");

constexpr float kFast = 3, kSlow = 2;
constexpr const char* kBusy = "busy-object";
constexpr const char* kCaught = "object-installed";

float X(Ref<SceneObject> object) { return object->Position().x; }
Vec2 Screen() { return ActionsUtils::GetScreenSizeInWorld(); }  // half of it

void RunOn(Ref<Actor> runner) { runner->Queue(1, "run", kLoop)->mixSeconds = 0.3f; }

}  // namespace

void CheaterGame3::Fields(FieldList& f) {
  f("tulma", tulma)("fennaly", fennaly)("bgs", bgs)("bgCanvas", bgCanvas)("progressBar", progressBar);
  f("progressBarParent", progressBarParent)("intro", intro)("task", task)("jumpSound", jumpSound)("runSound", runSound);
  f("targetCarrotSound", targetCarrotSound)("tulma_happySound", tulma_happySound);
  f("_recentTouchOnlyInput", _recentTouchOnlyInput)("_timerDuration", hint.period)("bgSpeed", bgSpeed);
  f("totalCarrotsToCollect", totalCarrotsToCollect)("startingToSpeedUpPercent", startingToSpeedUpPercent);
}

void CheaterGame3::StartGame() {
  track_ = Object().Child("bariers");
  for (const auto& item : track_->Child("items")->Children())
    item->name == "finish" ? void(finish_ = item) : bariers.push_back(item);
  barierSize = bariers[0]->Get<Sprite>()->Size().x;
  distanceBtwBariers = Distance(bariers[0]->Position().XY(), bariers[1]->Position().XY());
  ground_ = tulma->Object().LocalPosition().y;
  for (const auto& item : bariers) AnimateCarrots(item);
}

void CheaterGame3::AnimateCarrots(Ref<SceneObject> item) {
  ScaleTo(item->Child("carrot"), 0.9f, 0.75f).Ease(Ease::InOutSine).Loops(-1, Loop::ThereAndBack);
  ScaleTo(item->Child("shadow"), 0.6f, 0.75f).Ease(Ease::InOutSine).Loops(-1, Loop::ThereAndBack);
}

Task<> CheaterGame3::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoiceOver(intro);
  PlayVoiceOver(task);
  gameStarted = true;
  for (const auto& runner : {fennaly, tulma}) runner->Play(1, "run", kLoop)->timeScale = RandomFloat(0.9f, 1.1f);
  tulma->onEvent.Add(this, &CheaterGame3::HandleEvent);
  const float height = progressBarParent->Above()->Size().y;
  MoveAnchoredYTo(progressBarParent->Object(), -0.07f * height, 0.5f).Ease(Ease::OutBack);
  hint.Start([this] { HintController::ShowHintInOnePoinWitoutMoving(tulma->Object().Children().front()->Position()); });
}

void CheaterGame3::HandleEvent(const FigurePlay&, const FigureEvent& event) {
  if (event.name == "run") PlaySoundEffect(runSound);
  if (event.name == "jump") Fly();
}

Task<> CheaterGame3::Fly() {
  const Ref<SceneObject> runner = tulma->Object();
  barierSpeed = kFast;
  co_await MoveLocalYTo(runner, ground_ + 0.5f * Screen().y, 0.5f).Ease(Ease::OutSine);
  co_await MoveLocalYTo(runner, ground_, 0.5f).Ease(Ease::InOutSine);
  if (!isDopingActive) barierSpeed = kSlow;
}

// ---- every frame

void CheaterGame3::OnUpdate() {
  if (!gameStarted) return;
  progressBar->fill.amount = std::min(static_cast<float>(carrots_) / static_cast<float>(totalCarrotsToCollect),
                                      progressBar->fill.amount + FrameSeconds());
  RunCharacters();
  if (!stopMoveBg) {
    MoveBg();
    MoveBarier();
  }
  if (!hint.IsOn()) return;
  JumpWhenTapped();
  for (const auto& item : bariers) Meet(item);
}

void CheaterGame3::RunCharacters() {
  const float gap = Distance(tulma->Object().Position().XY(), fennaly->Object().Position().XY());
  const bool mayRunFast = progressBar->fill.amount <= startingToSpeedUpPercent;
  fennalySpeed = gap <= 1.5f * Screen().y && mayRunFast ? kFast : kSlow;
  const auto run = [](SceneObject& runner, float speed) {
    runner.SetPosition(runner.Position().XY() + Vec2{speed * FrameSeconds(), 0});
  };
  run(tulma->Object(), barierSpeed);
  run(fennaly->Object(), fennalySpeed);
  SceneObject& jumper = tulma->Object();
  const float down = (ground_ - jumper.LocalPosition().y) / jumper.Scale().y;
  jumper.Child("shadow")->SetLocalPosition(Vec2{0, down});  // it stays on the ground
}

void CheaterGame3::MoveBg() {
  for (const auto& panel : bgs)
    panel->SetAnchoredPlace(panel->AnchoredPlace() - Vec2{bgSpeed * 60 * FrameSeconds(), 0});
  const auto panels = bgCanvas->Children();
  const auto first = panels.front()->Get<Rectangle>(), last = panels.back()->Get<Rectangle>();
  if (last->AnchoredPlace().x > 0) return;
  first->SetAnchoredPlace({last->AnchoredPlace().x + first->Size().x, first->AnchoredPlace().y});
  panels.front()->ToLastSibling();
}

void CheaterGame3::MoveBarier() {
  if (gameEnded && X(finish_) <= 0.05f * Screen().y) {
    stopMoveBg = true;
    EndAnimation();
    return;
  }
  track_->SetPosition(track_->Position().XY() - Vec2{barierSpeed * FrameSeconds(), 0});
  if (gameEnded) return;
  progressBar->fill.amount >= 1 ? PlaceFinish() : RecycleHurdles();
}

// The next hurdle becomes the finish. Only the one that Tulma is jumping over stays.
void CheaterGame3::PlaceFinish() {
  gameEnded = true;
  hint.Stop();
  Ref<SceneObject> next;
  for (const auto& item : bariers) {
    if (std::fabs(X(item) - X(tulma->Object())) < 0.5f * Screen().y) continue;
    if (X(item) > 0 && (!next || X(item) < X(next))) next = item;
    item->SetActive(false);
  }
  finish_->SetLocalPosition(Vec2{next->LocalPosition().x, finish_->LocalPosition().y});
  FadeTo(finish_->Get<Sprite>(), 1, 0.3f);
}

void CheaterGame3::RecycleHurdles() {
  const auto byPlace = [](Ref<SceneObject> item) { return item->LocalPosition().x; };
  const auto first = *std::ranges::min_element(bariers, {}, byPlace),
             last = *std::ranges::max_element(bariers, {}, byPlace);
  if (X(first) >= -1.3f * Screen().x) return;
  Log("Instantiating new carrot");
  first->SetLocalPosition(Vec2{byPlace(last) + distanceBtwBariers, first->LocalPosition().y});
  const auto carrot = first->Child("carrot"), shadow = first->Child("shadow");
  KillTweens(carrot);
  KillTweens(shadow);
  carrot->tag = "Untagged";
  carrot->SetScale(1);
  carrot->Get<Sprite>()->SetAlpha(1);
  shadow->SetScale(0.8f);
  shadow->Get<Sprite>()->SetAlpha(0.24f);
  AnimateCarrots(first);
}

// ---- jumps, carrots and hurdles

// A finger that stays down jumps again and again.
void CheaterGame3::JumpWhenTapped() {
  const auto& input = _recentTouchOnlyInput;
  if (!input->MostRecentTouchActive() || IsOverInterface(input->MostRecentTouch().place)) return;
  if (tulma->Object().tag == kBusy) return;
  hint.Restart();
  PlaySoundEffect(jumpSound);
  const auto jump = tulma->Play(1, "jump");
  jump->timeScale = 0.68f;  // it lasts until she lands
  OnActionJump(tulma, jump->seconds / jump->timeScale);
  jump->onEnd.Add(this, &CheaterGame3::OnCompleteJump);
}

Task<> CheaterGame3::OnActionJump(Ref<Actor> runner, float seconds) {
  runner->Object().tag = kBusy;
  co_await Seconds(seconds);
  runner->Object().tag = "Untagged";
}

void CheaterGame3::OnCompleteJump(const FigurePlay&) {
  if (!isDopingActive) return RunOn(tulma);
  const auto run = tulma->Play(1, "run", kLoop);
  run->timeScale = 1.3f;
  OnCarrotEat(run);
}

Task<> CheaterGame3::OnCarrotEat(FigurePlayRef run) {
  barierSpeed = kFast;
  co_await Seconds(tulma->Play(2, "buff")->seconds);
  tulma->Empty(2);
  run->timeScale = 1;
  isDopingActive = false;
  barierSpeed = kSlow;
}

void CheaterGame3::Meet(Ref<SceneObject> hurdle) {
  const auto carrot = hurdle->Child("carrot");
  const Vec3 way = carrot->Position() - tulma->Object().Position();
  const float unit = Screen().y;
  if (carrot->tag != kCaught && std::fabs(way.x) < 0.15f * unit && std::fabs(way.y) < 0.8f * unit) Catch(hurdle);

  const auto isAtHurdle = [&](Ref<Actor> runner) {
    return runner->Object().tag != kBusy && std::fabs(X(runner->Object()) - X(hurdle)) < 0.3f * barierSize;
  };
  const auto leap = [this](Ref<Actor> runner, const char* move) {
    OnActionJump(runner, runner->Play(1, move)->seconds);
    RunOn(runner);
  };
  if (carrots_ < totalCarrotsToCollect && !isDopingActive && isAtHurdle(tulma)) leap(tulma, "clash");
  if (isAtHurdle(fennaly)) leap(fennaly, "jump");
}

void CheaterGame3::Catch(Ref<SceneObject> hurdle) {
  const auto carrot = hurdle->Child("carrot");
  carrot->tag = kCaught;
  PlaySoundEffect(targetCarrotSound);
  for (const auto& part : {carrot, hurdle->Child("shadow")}) {
    KillTweens(part);
    FadeTo(part->Get<Sprite>(), 0, 0.5f);
    ScaleTo(part, 0.5f, 0.5f).Ease(Ease::InBack);
  }
  ++carrots_;
  isDopingActive = true;
}

// ---- the end

Task<> CheaterGame3::EndAnimation() {
  const Ref<SceneObject> runner = tulma->Object();
  while (X(runner) < 0) co_await NextFrame();
  const float height = progressBarParent->Above()->Size().y;
  MoveAnchoredYTo(progressBarParent->Object(), 0.1f * height, 0.5f).Ease(Ease::InBack);
  PlaySoundEffect(tulma_happySound);
  while (X(runner) < 0.7f * Screen().x) co_await NextFrame();
  gameStarted = false;
  Celebrate();
  EndGame();
}

}  // namespace cheater::game3
