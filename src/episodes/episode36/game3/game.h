// Honey drips from the trees. The child catches it in a jar, which a stone makes emptier.
#pragma once

#include "engine/screen/figure_actor.h"
#include "episodes/episode36/game3/falling.h"
#include "minigame/common_game_class.h"
#include "minigame/hint_timers.h"

namespace episode36::game3 {
using namespace minigame;

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr IntroVO, OutroVO, ActionRightVO, ActionWrongVO_1, ActionWrongVO_2;
  ClipPtr ActionRightSound, ActionWrongSound;
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;
  void OnUpdate() override { ChooseHintVersion(); }

  bool IsGameFinished() const { return _isGameFinished; }
  void ResetHint() { _hintManager->ResetHint(); }
  void PlayRightAudio();
  void PlayWrongAudio();
  void StopGame();  // the jar is full

 private:
  Task<> SpawnObject();
  void ChooseHintVersion();        // the hand shows the way to the farther side
  Task<> PlayVoice(ClipPtr clip);  // ends the line before
  Task<> FinalAction();

  std::shared_ptr<Episode36Game3> _episode36Game3Settings;
  std::shared_ptr<GameAudio> _gameAudio;
  Ref<Positions> _positions;
  Ref<ObjectSpawner> _objectSpawner;
  Ref<HintManager> _hintManager;
  Ref<SceneObject> _jar, _hintPosition;
  Ref<Actor> hero;                     // looks forward to the honey
  std::vector<Ref<SceneObject>> bees;  // come to taste it
  bool _isGameFinished = false;
  int _voicePlaying = 0;  // lines that are not over yet
};

}  // namespace episode36::game3
