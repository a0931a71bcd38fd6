// Three beds of tomatoes. A truck brings seeds, then watering cans, then boxes, and in the end it takes the harvest along.
#pragma once

#include "engine/pictures/sprite.h"
#include "episodes/tomato/game1/stages.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"

namespace tomato::game1 {
using namespace minigame;

class TomatoGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;  // of every stage
  void StartNextRound();           // the drag stage and the harvest call it when they are done

  // The stages read these.
  int stageId = 0;
  ClipPtr round_1_intro, round_1_task, round_1_outro, round_2_intro, round_2_task, round_2_outro;
  ClipPtr round_3_intro, round_3_task, truckSound, wateringSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

 private:
  Task<> FinalAction();
  Ref<TomatoGame1Car> tomatoGame1Car;
  Ref<TomatoGame1Drag> tomatoGame1Drag;
  Ref<TomatoGame1Tap> tomatoGame1Tap;
  ClipPtr intro, round_3_outro;
  Ref<Sprite> darkLayer;
  Ref<SceneObject> coin;
};

}  // namespace tomato::game1
