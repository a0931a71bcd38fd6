// The first part: a star is drawn along an arrow, and a bridge comes down.
#include "engine/pictures/sprite.h"
#include "episodes/christmasstar/game1/controller.h"
#include "minigame/kit/fade_all.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/path_tracing.h"

namespace christmasstar::game1 {
namespace {

class ChristmasStarGame1Mini : public PathTracing, public GameStage {
 public:
  ChristmasStarGame1Mini() { hint.anyFinger = true; }
  void Fields(FieldList& f) override {
    PathTracing::Fields(f);
    StageFields(f);
    f("slot", slot)("fullTracingObject", fullTracingObject)("bridge", bridge)("_timerDuration", hint.period);
    f.Does("Launch", &ChristmasStarGame1Mini::Launch);
  }
  void Launch() { StartRound(); }

  void Taken() override { hint.Restart(); }
  void Dragged() override { hint.Restart(); }
  void Finished() override { FinishRound(); }

 private:
  Task<> StartRound();
  Task<> FinishRound();
  void FadeAll(float alpha) {
    for (const auto& thing : {slot, fullTracingObject, draggableObject}) minigame::FadeAll(thing, alpha, 0.5f);
    for (const auto& dot : bezierPointersOnUI) FadeTo(dot, alpha, 0.5f);
  }

  Ref<SceneObject> slot;               // where the star goes
  Ref<SceneObject> fullTracingObject;  // the drawing of the path
  Ref<SceneObject> bridge;             // stands upright
  IdleHint hint;
};
const Registered<ChristmasStarGame1Mini> kStage("christmasstar.game1/ChristmasStarGame1Mini");

Task<> ChristmasStarGame1Mini::StartRound() {
  FadeAll(1);
  co_await PlayVoiceOver(_gameVoices.IntroRoundVoice);
  if (IsOver()) co_return;
  PlayVoiceOver(_gameVoices.TaskRoundVoice);
  co_await Seconds(1);
  if (IsOver()) co_return;
  PlaySoundEffect(Sounds().ArrowSound);
  hint.Start([this] { PathHintController::ShowHintInPath(draggableObject, InWorld()); });
}

Task<> ChristmasStarGame1Mini::FinishRound() {
  hint.Stop();
  isOpen = false;
  PlaySoundEffect(Sounds().ObjectPutSound);
  FadeAll(0);
  co_await Seconds(0.5f);
  PlaySoundEffect(Sounds().BridgeDownSound);
  TurnTo(bridge, 0, 0.5f).Ease(Ease::InQuad);
  co_await Seconds(0.5f);
  co_await _gameController->Rejoice(_gameVoices.OutroRoundVoice);
  co_await _gameController->Walk("character-game-2", 2.5f);
  End();
  Object().SetActive(false);
}

}  // namespace
}  // namespace christmasstar::game1
