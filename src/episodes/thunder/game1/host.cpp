#include "episodes/thunder/game1/host.h"

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "minigame/actions_utils.h"
#include "minigame/kit/fade_all.h"
#include "minigame/kit/pulse.h"
#include "minigame/multi_touch_manager.h"

namespace thunder::game1 {
namespace {

const Registered<ThunderGame1> kGame("thunder.game1/ThunderGame1");

constexpr float kSkySpeed = 0.2f;  // of the camera's
void AnimateBubbleLeaf(Ref<SceneObject> leaf) { Pulse(leaf, 1.05f, 0.95f, 0.75f); }

}  // namespace

void ThunderGame1::Stage::Fields(FieldList& f) {
  f("start", start)("leaf", leaf)("book", book)("intro", intro)("task", task)("outro", outro)("leafVoice", leafVoice);
}

void ThunderGame1::Fields(FieldList& f) {
  f("rigs", rigs)("rigsInitPos", rigsInitPos)("mainCamera", mainCamera)("sky", sky)("sizeOfBg", sizeOfBg);
  f("stages", stages)("funSound", funSound)("wrongSound", wrongSound)("bubbleIn", bubbleIn);
}

void ThunderGame1::StartGame() {
  for (const auto& stage : stages) AnimateBubbleLeaf(stage.leaf);
}

Task<> ThunderGame1::Introduction() {
  constexpr float kWalkSeconds = 4;
  MultiTouchManager::EnableMultiTouches(true);
  MoveXTo(mainCamera, 0, kWalkSeconds).Ease(Ease::Linear);
  MoveBy(sky, {kSkySpeed * sizeOfBg, 0}, kWalkSeconds).Ease(Ease::Linear);
  co_await WalkTo(rigsInitPos->Position().x, kWalkSeconds);
  SetRigsAnimation("idle", true);
  PlayVoices();
  Now().start();
}

Task<> ThunderGame1::PlayVoices() {
  co_await PlayVoiceOver(Now().intro);
  if (!isSolved_) PlayVoiceOver(Now().task);
}

// ---- the friends

void ThunderGame1::SetRigsAnimation(const std::string& animationName, bool loop) {
  if (animationName == "sad") PlaySoundEffect(wrongSound);
  if (animationName == "fun") PlaySoundEffect(funSound);
  for (const auto& friendRig : rigs->GetBelow<Actor>()) {
    friendRig->Play(1, animationName, loop);
    if (!loop) friendRig->Queue(1, "idle", kLoop);
  }
}

Task<> ThunderGame1::WalkTo(float x, float seconds) {
  SetRigsAnimation("walk", true);
  co_await MoveXTo(rigs, x, seconds).Ease(Ease::Linear);
}

void ThunderGame1::MoveToNextGame(float seconds) {
  MoveBy(mainCamera, {sizeOfBg, 0}, seconds).Ease(Ease::Linear);
  MoveBy(sky, {kSkySpeed * sizeOfBg, 0}, seconds).Ease(Ease::Linear);
}

void ThunderGame1::Carry(Ref<SceneObject> thing) {
  thing->SetParent(rigs);
  carried_ = thing->Get<Sprite>();
}

// ---- from screen to screen

void ThunderGame1::OnMiniGameEnd() {
  isSolved_ = true;
  MoveRigToAnotherStep();
}

Task<> ThunderGame1::MoveRigToAnotherStep() {
  constexpr float kWalkSeconds = 5;
  co_await PlayVoiceOver(Now().outro);
  SetRigsAnimation("fun", false);
  co_await Seconds(Figure::Seconds("fun"));
  co_await WalkTo(Now().leaf->Position().x, kWalkSeconds);
  co_await TakeLeaf();

  if (++currentStageId == stages.size()) {
    ThrowConfetti();
    WalkTo(rigs->Position().x + 0.5f * sizeOfBg, kWalkSeconds);
    co_await Seconds(3);
    EndGame();
    co_return;
  }
  const Task<> walk = WalkTo(rigsInitPos->Position().x + static_cast<float>(currentStageId) * sizeOfBg, kWalkSeconds);
  co_await Seconds(0.5f);
  MoveToNextGame(kWalkSeconds);
  co_await walk;
  SetRigsAnimation("idle", true);
  co_await PlayVoiceOver(Now().intro);
  PlayVoiceOver(Now().task);
  Now().start();
}

Task<> ThunderGame1::TakeLeaf() {
  const auto leaf = Now().leaf, book = Now().book;
  KillTweens(leaf);
  PlaySoundEffect(bubbleIn);
  ScaleTo(leaf, 1.2f, 0.2f);
  if (carried_) FadeTo(carried_, 0, 0.2f);
  FadeAll(leaf, 0, 0.2f);
  SetRigsAnimation("fun", false);
  co_await Seconds(Figure::Seconds("fun"));
  PlayVoiceOver(Now().leafVoice);
  book->SetActive(true);
  co_await Seconds(ActionsUtils::AnimationTime(book->Get<Animator>(), "BookAnimationIn"));
  book->SetActive(false);
}

}  // namespace thunder::game1
