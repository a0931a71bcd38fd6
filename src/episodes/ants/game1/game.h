// Where are the ants? The camera goes down a tree, from its leaves to the earth below it. A tap shows who hides behind
// the leaves, the bushes and the heaps, and in the end it is the ants.
#pragma once

#include <vector>

#include "engine/scene/camera.h"
#include "episodes/ants/game1/stage.h"
#include "minigame/common_game_class.h"

namespace ants::game1 {

struct GameVoices {
  ClipPtr Intro;
  std::vector<ClipPtr> TaskStage, EndStage;  // one for each stage
  void Fields(FieldList& f) { f("Intro", Intro)("TaskStage", TaskStage)("EndStage", EndStage); }
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void OnStageCompleted(Ref<GameStage> stage) { ChangeStageAsync(stage); }
  Task<> ChangeStageAsync(Ref<GameStage> currentStage);  // none: to the first one
  void HandleGameCompleted();

  std::vector<Ref<GameStage>> _gameStages;
  GameVoices _gameVoices;
  GameSounds _gameSounds;
  CameraSettings _cameraSettings;
  Ref<PhysicsRaycaster> _raycaster;
  Ref<TapHint> _tapHint;

 private:
  Task<int> _introPlayingTask;
};

}  // namespace ants::game1
