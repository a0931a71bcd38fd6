// Zumel plays frisbee before lunch. On three meadows, one beside the other, the child draws the frisbee along its way
// into his hands. Then he runs on, and the camera goes with him.
#pragma once

#include "engine/screen/figure_actor.h"
#include "episodes/food/game1/tracing.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/steps.h"

namespace food::game1 {

struct Map {
  void Fields(FieldList& f) {
    f("_path", _path)("_border", _border)("_hint", _hint)("_compliment", _compliment);
    f("_zumelPosition", _zumelPosition)("_gameCamera", _gameCamera);
  }
  Ref<FoodBezierTracing> _path;
  std::vector<Ref<SceneObject>> _border;  // what frames it on a tablet, a phone and a long phone
  Ref<Sprite> _hint;                      // where to begin
  ClipPtr _compliment;
  Ref<SceneObject> _zumelPosition, _gameCamera;  // the first map needs none
};

class FoodGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  void StartIteration();  // the frisbee is caught

  bool IsPlayGame = false;  // a frisbee is flying, or waits to
  Ref<Raycaster> _physics2DRaycaster;
  Ref<Actor> _skeletonZumel;
  std::string _idle = "idle", _idleFreesbee = "idle-freesbee", _jump = "jump", _runLoop = "run";
  std::vector<Map> maps;
  ClipPtr _intro, _outro, _appearSoundEffect, _step1, _step2;
  ClipsInTurn _emotions;

 private:
  Map& Now() { return maps.at(static_cast<std::size_t>(iteration_) - 1); }
  void OnUserDefinedEvent(const FigurePlay& play, const FigureEvent& event);
  void StartScreenSettings();
  Task<> NextIteration();
  Task<> IterationSettings();
  Task<> NextMap();
  Task<> FinishLvl();

  int iteration_ = 0;  // from 1 on
};

}  // namespace food::game1
