// The last part: a drop is led along the water's way from the pipe to the bed, and the plant grows.
#include "engine/pictures/sprite.h"
#include "engine/screen/particle_sprite.h"
#include "episodes/tomato/game3/host.h"
#include "minigame/actions_utils.h"
#include "minigame/kit/fade_all.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/path_tracing.h"

namespace tomato::game3 {
namespace {

// On the way itself, which waits above the screen.
class TomatoGame3Tracing : public PathTracing {
 public:
  TomatoGame3Tracing() {
    angleController = 170;
    lastPointsAlone = 7;
    masksBehind = true;
  }
  void Fields(FieldList& f) override {
    PathTracing::Fields(f);
    f("mainGame", mainGame)("pipe", pipe)("roadFull", roadFull)("plant", plant)("waterParticle", waterParticle);
    f("waterSplash", waterSplash)("_timerDuration", hint.period);
    f.Child("road", road).Does("StartStage", &TomatoGame3Tracing::StartStage);
  }
  void StartStage() {
    isOpen = false;
    Introduction();
  }

  void Taken() override {
    hint.Restart();
    PlaySoundEffect(mainGame->_commonGameSounds->GetSoundEffect);
  }
  void Dragged() override {
    if (AFingerMoves()) hint.Restart();
  }
  void Finished() override { ActionOnTarget(); }

 private:
  Task<> Introduction();
  Task<> ActionOnTarget();
  void FadeWay(float alpha, float seconds) {
    for (const auto& thing : {pipe, roadFull, Ref<SceneObject>(Object())}) FadeAll(thing, alpha, seconds);
  }

  Ref<TomatoGame3> mainGame;
  Ref<SceneObject> road, pipe, roadFull, plant;
  Ref<ParticleSprite> waterParticle, waterSplash;
  IdleHint hint;
};
const Registered<TomatoGame3Tracing> kStage("tomato.game3/TomatoGame3Tracing");

Task<> TomatoGame3Tracing::Introduction() {
  const auto pointer = draggableObject->Get<Sprite>();
  const float way = 1.4f * ActionsUtils::GetScreenSizeInWorld().y, place = Object().Position().y;
  Object().SetPosition(Object().Position().XY() + Vec2{0, way});
  co_await PlayVoiceOver(mainGame->round_4_intro);
  PlayVoiceOver(mainGame->round_4_task);
  PlaySoundEffect(mainGame->_commonGameSounds->AppearSoundEffect);
  FadeAll(pipe, 1, 0.5f);
  co_await Seconds(0.5f);
  PlaySoundEffect(mainGame->_commonGameSounds->FliesSoundEffect);
  road->SetActive(true);  // its tip would be seen before
  co_await MoveYTo(Object(), place, 0.5f);
  Restart();
  co_await FadeTo(pointer, 1, 0.3f);
  isOpen = true;
  hint.Start([this] { PathHintController::ShowHintInPath(draggableObject, InWorld()); });
}

Task<> TomatoGame3Tracing::ActionOnTarget() {
  isOpen = false;
  hint.Stop();
  roadFull->Get<Sprite>()->masking = Masking::None;
  co_await Seconds(0.3f);
  FadeTo(draggableObject->Get<Sprite>(), 0, 0.3f);
  for (const auto& water : {waterParticle, waterSplash}) water->Play();
  PlaySoundEffect(mainGame->waterOutSoundEffect);
  co_await Seconds(3);
  for (const auto& water : {waterParticle, waterSplash}) water->Stop();
  co_await Seconds(0.5f);
  FadeWay(0, 0.4f);
  co_await Seconds(0.5f);
  PlaySoundEffect(mainGame->_commonGameSounds->FinalSoundEffect);
  plant->SetActive(true);
  plant->SetScale(0);
  co_await ScaleTo(plant, 1, 0.8f).Ease(Ease::OutBack);
  co_await Seconds(0.3f);
  mainGame->Celebrate();
  co_await PlayVoiceOver(mainGame->round_4_outro);
  mainGame->StartNextRound();
}

}  // namespace
}  // namespace tomato::game3
