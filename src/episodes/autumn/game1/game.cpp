#include "episodes/autumn/game1/game.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "minigame/hint_controller.h"
#include "minigame/multi_touch_manager.h"

namespace autumn::game1 {

static const Registered<AutumnGame1> kGame("autumn.game1/AutumnGame1");
static const Registered<ColoringTheLeaves> kColoring("autumn.game1/ColoringTheLeaves");
static const Registered<AutumnGame1Brush> kBrush("autumn.game1/AutumnGame1Brush");
static const Registered<AutumnGame1ProgressShower> kProgress("autumn.game1/AutumnGame1ProgressShower");

constexpr int kTrack = 1, kHands = 2;

// ---- the two rounds

void AutumnGame1::Fields(FieldList& f) {
  f("pexo", pexo)("brosker", brosker)("leaves", leaves)("games", games);
  f("pexoHappy", pexoHappy)("broskerHappy", broskerHappy);
  f("intro", intro)("round_1_task", round_1_task)("round_1_outro", round_1_outro)("round_1_final", round_1_final);
  f("round_2_intro", round_2_intro)("round_2_task", round_2_task)("round_2_outro", round_2_outro);
  f("round_2_final", round_2_final);
}

void AutumnGame1::StartGame() {
  enableTouch = false;
  for (const auto& who : {pexo, brosker}) who->Play(kTrack, "idle", kLoop);
}

Task<> AutumnGame1::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await Seconds(0.5f);
  NextIteration();
}

Task<> AutumnGame1::NextIteration() {
  co_await PlayVoiceOver(activeStageId == 0 ? intro : round_2_intro);
  PlayVoiceOver(activeStageId == 0 ? round_1_task : round_2_task);
  games.at(activeStageId)->SetActive(true);
  PlayAppearanceSoundEffects();
}

Task<> AutumnGame1::PLayAnimation(int index) {
  enableTouch = false;
  if (index == 0) {
    games.at(0)->SetActive(false);
    co_await Give(pexo, index, round_1_outro);
    co_await Cheer(pexo, "action_pexo", pexoHappy, 0.5f, round_1_final);
    pexo->Play(kHands, "hold", kLoop);
    ++activeStageId;
    NextIteration();
  } else {
    co_await Give(brosker, index, round_2_outro);
    const Task<> cheered = Cheer(brosker, "action_brosker", broskerHappy, 0.8f, round_2_final);
    Celebrate();
    for (const auto& who : {pexo, brosker}) who->Play(kHands, "hold-fun", kLoop);  // the leaves stay in their paws
    co_await cheered;
    PlaySoundEffect(_commonGameSounds->FinalSoundEffect);
    co_await Seconds(0.5f);
    EndGame();
  }
}

Task<> AutumnGame1::Give(Ref<Actor> who, int leaf, ClipPtr line) {
  who->SetPart("item", leaves.at(leaf));
  who->Play(kHands, "hold", kLoop);
  co_await PlayVoiceOver(line);
}

// He does it twice. Whatever he says has to be over by then.
Task<> AutumnGame1::Cheer(Ref<Actor> who, std::string move, ClipPtr sound, float delay, ClipPtr line) {
  Run(PlaySoundWithDelay(sound, delay));
  who->Play(kTrack, move);
  who->Queue(kTrack, move);
  who->Queue(kTrack, "idle", kLoop);
  who->Play(kHands, "hold-fun", kLoop);  // the leaf stays in his paws
  PlayVoiceOver(line);
  co_await Seconds(2 * Actor::Seconds(move));
}

Routine AutumnGame1::PlaySoundWithDelay(ClipPtr audio, float delay) {
  co_await Seconds(delay);
  PlaySoundEffect(audio);
}

// ---- a leaf

void ColoringTheLeaves::Fields(FieldList& f) {
  f("_gameController", _gameController)("_recentTouchOnlyInput", _recentTouchOnlyInput)("CardManager", CardManager);
  f("_colorObject", _colorObject)("OverallNotColored", OverallNotColored)("_brush", _brush);
  f("_audioSource", _audioSource)("_indexGame", _indexGame)("_timerDuration", idle.period);
  f("_hintPoint1", _hintPoint1)("_hintPoint2", _hintPoint2)("_hintPoint3", _hintPoint3)("_hintPoint4", _hintPoint4);
}

void ColoringTheLeaves::OnEnabled() {
  _gameController->enableTouch = false;
  Run(IntroAnimation());
}

Routine ColoringTheLeaves::IntroAnimation() {
  co_await Seconds(0.5f);
  FadeTo(OverallNotColored, 1, 0.5f).Ease(Ease::InOutQuad).Then([this] { CardManager->Object().SetActive(true); });
  FadeTo(_brush, 1, 0.5f).Ease(Ease::InOutQuad);
  co_await Seconds(0.55f);
  _colorObject->Object().SetActive(true);
  OverallNotColored->Object().SetActive(false);
  CardManager->SetOn(true);
  _gameController->enableTouch = true;
  idle.Start();
}

void ColoringTheLeaves::Touched() {
  idle.Restart();
  HintController::HideHint();
}

void ColoringTheLeaves::OnPointerDown(Pointer& finger) {
  if (!_gameController->enableTouch) return;
  Touched();
  if (!_recentTouchOnlyInput->MostRecentTouchActive()) return;
  const auto brush = Ref<SceneObject>(_brush->Object());
  const Vec2 place = Camera::Main()->ToWorld(finger.place), way = place - brush->Position().XY();
  isDraggable = std::abs(way.x) <= 0.1f && std::abs(way.y) <= 0.1f;
  if (isDraggable) return brush->SetPosition(place);
  MoveTo(brush, place, 0.05f).Then([this] { isDraggable = true; });
}

void ColoringTheLeaves::OnDrag(Pointer& finger) {
  if (!_gameController->enableTouch) return;
  Touched();
  if (!finger.hit) return;
  if (isDraggable) MoveTo(_brush->Object(), Camera::Main()->ToWorld(finger.place), 0.025f);
  if (finger.hit->name != "color") return _audioSource->Stop();
  if (!_audioSource->IsPlaying()) _audioSource->Play();
}

void ColoringTheLeaves::OnUpdate() {
  if (idle.IsDue()) ShowHint();
}

void ColoringTheLeaves::ShowHint() {
  HintController::ShowHintZigZag(_hintPoint1, _hintPoint2, _hintPoint3, _hintPoint4, 0.35f, 1);
}

Routine ColoringTheLeaves::FinishIteration() {
  idle.Stop();
  _audioSource->Stop();
  _gameController->enableTouch = false;
  CardManager->SetOn(false);
  FadeTo(_brush, 0, 0.5f).Ease(Ease::InOutQuad).Then([this] { CardManager->Object().SetActive(false); });
  _gameController->PlayAppearanceSoundEffects();
  co_await Seconds(1);
  FadeTo(_colorObject, 0, 0.5f).Ease(Ease::InOutQuad);
  co_await Seconds(0.5f);
  _gameController->FinishIteration(_indexGame);
  Log("FinishIteration");
}

// ---- how much of it is coloured

void AutumnGame1ProgressShower::Fields(FieldList& f) {
  f("targetProgress", targetProgress)("CardManager", CardManager)("_coloringTheLeaves", _coloringTheLeaves);
}

void AutumnGame1ProgressShower::OnStart() {
  CardManager->onProgress.Add(this, &AutumnGame1ProgressShower::OnEraseProgress);
}

void AutumnGame1ProgressShower::OnEraseProgress(float progress) {
  _progress = std::nearbyint(progress * 100);
  const std::string percent = std::to_string(static_cast<int>(_progress));
  Log(percent + "__" + percent);
}

void AutumnGame1ProgressShower::OnUpdate() {
  if (_completed || _progress < std::min(targetProgress, 100.0f)) return;
  _completed = true;
  CardManager->SetOn(false);
  Run(_coloringTheLeaves->FinishIteration());
}

}  // namespace autumn::game1
