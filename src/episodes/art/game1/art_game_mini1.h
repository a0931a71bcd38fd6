// One throw. The frisbee waits at the start of its road; where it has been drawn along, the road's cover is gone.
#pragma once

#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/path_tracing.h"

namespace art::game1 {
using namespace minigame;

class ArtGameMini1 : public PathTracing {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;

  Task<> StartGame();  // ends when the frisbee has been caught

  void Taken() override;
  void Dragged() override { StopHint(); }
  void Released() override;
  void Reached(int point) override;
  void Finished() override { isTraced.Set(); }

 private:
  Task<> ShowGame();
  Task<> TracingEnded();
  void OnTapObject(Ref<SceneObject> obj);
  void StartHint() {
    hint.Start([this] { ShowTheRest(hint); });
  }
  void StopHint() { hint.Stop(); }

  // A road that crosses itself has a second half on top, below the first one in the scene.
  Ref<SceneObject> road, roadOutline, roadSprite;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  IdleHint hint;
  Completion<> isTraced;
};

}  // namespace art::game1
