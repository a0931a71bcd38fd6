// The first task: a coin rolls down a winding road. It goes on only where the finger leads it along the road.
#pragma once

#include "engine/scene/path_shape.h"
#include "engine/screen/input.h"
#include "minigame/common_game_sounds.h"
#include "minigame/game_audio_manager.h"

namespace gravity::game1 {
using namespace minigame;

// Stands above the coin.
class GravityGame1Mini1 : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;
  Task<> Play();

  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer& finger) override;

 private:
  Task<> Explain();
  void RollByItself();
  Task<> Arrive();
  void LeadTo(Vec2 finger);
  void StartAgain();
  const Path& Road() const { return road->InWorld(); }

  Ref<SceneObject> pointer;  // the coin
  Ref<SceneObject> purpose;  // where it rolls by itself when the task has been said
  Ref<PathShape> road;
  ClipPtr intro, finish;
  std::shared_ptr<CommonGameSounds> sounds = CommonGameSounds::Usual();

  int nextPosId = 1;    // the next point of the road, from which the finger may be near to...
  int lookAhead_ = 10;  // ...so many
  int finger_ = -1;
  bool isReturning_ = false, isGameEnded = false;
  Completion<> arrived_;
};

}  // namespace gravity::game1
