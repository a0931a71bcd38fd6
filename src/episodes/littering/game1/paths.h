// The second task: two paths to the river are swept, and each time one half of the bridge comes down.
#pragma once

#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/path_tracing.h"

namespace littering::game1 {
using namespace minigame;

// One path. The broom is what the finger draws along it.
class LitteringGame1Mini2 : public PathTracing {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override;

  Task<> Play();

  void Taken() override;
  void Dragged() override;
  void Finished() override { isSwept.Set(); }

 private:
  void FadeTracing(float alpha, float seconds);
  Ref<SceneObject> bridge;
  std::shared_ptr<CommonGameSounds> sounds = CommonGameSounds::Usual();
  IdleHint hint;
  Completion<> isSwept;
};

class LitteringGame1Mini2Controller : public Component {
 public:
  void Fields(FieldList& f) override;
  Task<> Play();

 private:
  std::vector<Ref<LitteringGame1Mini2>> rounds;
  std::vector<ClipPtr> intros, outros;
  ClipPtr task;
};

}  // namespace littering::game1
