// All that moves around the tasks: the camera, the friends, the clouds and the water.
#pragma once

#include <vector>

#include "engine/screen/figure_actor.h"
#include "minigame/extensions.h"
#include "minigame/game_audio_manager.h"

namespace littering::game1 {
using namespace minigame;

constexpr int kTrack = 1;  // of all figures in this game

class LitteringGame1Enviroment : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  void OnUpdate() override;

  // Pexo walks to his place in the next scene, and the camera pans there.
  Task<> MoveToNextScene(int number);
  // The camera goes ahead, everybody walks in and is glad.
  Task<> MoveToFinalScene(int number);

  Ref<Actor> pexo;

 private:
  Task<> WaterWave();
  Task<> WaterMove(Ref<SceneObject> water);
  void MoveClouds();

  // What the camera looks at. In the first three a child "pexo" says where he stops, and to which side he looks then.
  std::vector<Ref<SceneObject>> gameScenes;
  std::vector<Ref<Actor>> endRigs;
  Ref<SceneObject> cameraTr, clouds, cloudBig, field, water;
  float prevPosCamera = 0;
  ClipPtr funPexo, emotion1, emotion2;
};

}  // namespace littering::game1
