#include "episodes/cold/game1/game.h"

#include "engine/screen/animator.h"
#include "minigame/actions_utils.h"
#include "minigame/extensions.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/first_of.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace cold::game1 {
namespace {

const Registered<ColdGame1> kColdGame1("cold.game1/ColdGame1");

constexpr int kBodyTrack = 1;
constexpr float kPauseWrongTap = 1;  // seconds

}  // namespace

void ColdGame1::StartGame() { MultiTouchManager::EnableMultiTouches(true); }

Task<> ColdGame1::Introduction() {
  rig->Play(kBodyTrack, "idle", kLoop);
  EnableTouch(false);
  co_await Seconds(0.5f);
  TableEnter();
  co_await PlayVoiceOver(introVO);
  for (std::size_t round = 0; round < tasksVO.size(); ++round) {
    const auto vegetable = things[round];
    EnableBubble(vegetable, tasksVO[round]);
    co_await Seconds(round == 0 ? 0.8f : 0.6f);
    tableTransform->Get<Animator>()->SetOn(false);  // it stands; what lies on it moves by itself
    EnableTouch(true);
    co_await Tapped(vegetable);
    EnableTouch(false);
    React("right");
    PlaySoundEffect(AnyOf(happySO));
    co_await OnTapCorrectItemAction(vegetable);
    ColourSoup(vegetablesColor[round]);
  }

  React("fun");
  Celebrate(rig);
  Appear(bowls, nullptr, {.apart = 0.25f, .seconds = 0.4f});
  co_await PlaySoundEffectAsync(joySO);
  co_await PlayVoiceOver(outroVO);
  EndGame();
}

Task<> ColdGame1::TableEnter() {
  PlaySoundEffect(appearSoundEffect);
  tableTransform->Get<Animator>()->Play("table-in");
  co_await Seconds(1.5f);
  greenLight->SetActive(true);
  redLight->SetActive(false);
  co_await Seconds(0.5f);
  AnimateBubble();
}

// The soup bubbles, here and there, until the scene ends.
Task<> ColdGame1::AnimateBubble() {
  while (true) {
    for (const auto& drop : potBubbles) {
      drop->SetScale(0);
      SetOpacity(drop, 1, false);
    }
    Shuffle(potBubbles);
    for (const auto& drop : std::vector(potBubbles)) {
      TintTo(drop->Get<Sprite>(), activeColor, 0.1f);
      ScaleTo(drop, RandomFloat(0.6f, 0.8f), 0.5f).Then([=] {
        SetOpacity(drop, 0, false);
        drop->Child(0)->Get<ParticleSprite>()->Play();
      });
      co_await Seconds(RandomFloat(0.3f, 0.5f));
    }
    co_await Seconds(0.4f);
  }
}

Task<> ColdGame1::EnableBubble(Ref<SceneObject> vegetable, ClipPtr task) {
  _smoke->Play();
  _audioSourceWater->Play();
  PlaySoundEffect(bubbleInSO);
  bubble->Show(vegetable->Get<Sprite>()->picture);
  co_await Seconds(0.5f);
  PlayVoiceOver(task);
}

// ---- a thing is tapped

void ColdGame1::Wrong(Ref<SceneObject> thing) {
  if (Time() < _wrongTapAt) return;
  _wrongTapAt = Time() + kPauseWrongTap;
  React("wrong");
  PlaySoundEffect(AnyOf(wrongSO));
  TapToAnswer::Wrong(thing);
}

Task<> ColdGame1::OnTapCorrectItemAction(Ref<SceneObject> vegetable) {
  const float height = ActionsUtils::GetScreenSizeInWorldPoint(0, 1).y;
  const Vec2 pot = slot->Position().XY();
  bubble->Hide();
  const auto shadow = GetItemsShadow(vegetable);
  FadeTo(shadow->Get<Sprite>(), 0, 0.3f);
  ScaleTo(shadow, 0, 0.3f);
  JumpTo(vegetable, pot + Vec2{0, 0.4f * height}, 2, 1, 1);
  ScaleTo(vegetable, 0.8f, 1);
  PlaySoundEffect(fliesSoundEffect);
  co_await Seconds(1);

  SetSortingLayer(vegetable, "game-layer");  // behind the front of the pot
  MoveTo(vegetable, pot - Vec2{0, 0.3f * height}, 0.5f).Ease(Ease::InOutSine);
  ScaleTo(vegetable, 0.7f, 0.75f).Then([=] { vegetable->SetActive(false); });
  co_await Seconds(0.35f);
  PlaySoundEffect(_objectInWater);
  _bubles->Play();
  co_await Seconds(0.65f);
}

Ref<SceneObject> ColdGame1::GetItemsShadow(Ref<SceneObject> vegetable) const {
  return FirstOf(shadows, "shadow of " + vegetable->name,
                 [&](const auto& shadow) { return shadow->name.find(vegetable->name) != std::string::npos; });
}

void ColdGame1::ColourSoup(Colour colour) {
  TintTo(water, colour, 1);
  activeColor = colour;
  for (const auto& particles : _particles) {
    particles->emitter.settings.colours = {colour};
    particles->Stop();
    particles->Play();
  }
  _bubles->emitter.settings.colours = {colour};  // seen with the next splash
}

void ColdGame1::React(const std::string& move) { AnimateRig(rig, {move, "idle"}, kBodyTrack, kLoop); }

void ColdGame1::Fields(FieldList& f) {
  TapToAnswer::Fields(f);
  f("tableTransform", tableTransform)("slot", slot)("shadows", shadows)("potBubbles", potBubbles)("water", water);
  f("bubble", bubble)("bowls", bowls)("rig", rig)("_physics2DRaycaster", _physics2DRaycaster)("redLight", redLight);
  f("greenLight", greenLight)("vegetablesColor", vegetablesColor)("_particles", _particles)("_bubles", _bubles);
  f("_smoke", _smoke)("_audioSourceWater", _audioSourceWater)("introVO", introVO)("outroVO", outroVO)("joySO", joySO);
  f("bubbleInSO", bubbleInSO)("_objectInWater", _objectInWater)("appearSoundEffect", appearSoundEffect);
  f("fliesSoundEffect", fliesSoundEffect)("tasksVO", tasksVO)("happySO", happySO)("wrongSO", wrongSO);
}

}  // namespace cold::game1
