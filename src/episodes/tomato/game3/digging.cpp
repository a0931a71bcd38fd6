// The first part: a shovel digs a hole with two taps.
#include "engine/physics/colliders.h"
#include "engine/screen/animator.h"
#include "episodes/tomato/game3/host.h"
#include "minigame/actions_utils.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/idle_hint.h"

namespace tomato::game3 {
namespace {

class TomatoGame3Digging : public Component {
 public:
  void Fields(FieldList& f) override {
    f("mainGame", mainGame)("_hintObject", _hintObject)("_timerDuration", hint.period);
    f.Does("StartStage", &TomatoGame3Digging::StartStage);
  }
  void StartStage() { Introduction(); }
  void OnPointerDown(Pointer&) override { hint.Restart(); }
  void OnDrag(Pointer&) override {
    if (AFingerMoves()) hint.Restart();
  }
  void OnClick(Pointer&) override {
    if (isOpen_) Dig();
  }

 private:
  Task<> Introduction();
  Task<> Dig();

  Ref<TomatoGame3> mainGame;
  Ref<SceneObject> _hintObject;
  IdleHint hint;
  const std::vector<std::string> animationsOfShowel{"Showel_1_animation", "Showel_2_animation"};
  std::size_t animationId = 0;
  bool isOpen_ = false;
};
const Registered<TomatoGame3Digging> kStage("tomato.game3/TomatoGame3Digging");

Task<> TomatoGame3Digging::Introduction() {
  co_await PlayVoiceOver(mainGame->round_1_intro);
  PlayVoiceOver(mainGame->round_1_task);
  PlaySoundEffect(mainGame->_commonGameSounds->AppearSoundEffect);
  Object().Get<Animator>()->Play("Showel_appear_in");
  isOpen_ = true;
  hint.Start([this] { HintController::ShowHintInOnePoinWitoutMoving(_hintObject->Position()); });
}

Task<> TomatoGame3Digging::Dig() {
  constexpr float kUntilItDigs = 1;
  isOpen_ = false;
  const auto animator = Object().Get<Animator>();
  const std::string stroke = animationsOfShowel[animationId++];
  animator->Play(stroke);
  co_await Seconds(kUntilItDigs);
  PlaySoundEffect(mainGame->digSoundEffect);
  co_await Seconds(ActionsUtils::AnimationTime(animator, stroke) - kUntilItDigs);
  hint.Restart();
  isOpen_ = animationId < animationsOfShowel.size();
  if (isOpen_) co_return;
  hint.Stop();
  co_await PlaySoundEffectAsync(mainGame->_commonGameSounds->FinalSoundEffect);
  animator->SetOn(false);  // the hole stays
  Object().Get<Collider>()->SetOn(false);
  mainGame->StartNextRound();
}

}  // namespace
}  // namespace tomato::game3
