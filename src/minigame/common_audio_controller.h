// Plays a clip now or a little later. Anybody can call it; the later ones belong to the scene's controller and end with it.
#pragma once

#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace minigame {
using namespace engine;

class CommonAudioController : public Component {
 public:
  void OnCreated() override;

  static void PlaySound(ClipPtr audioClip);
  static void PlaySound(ClipPtr audioClip, float delay);  // seconds; silent when the scene has no controller

 private:
  Routine PlayLater(ClipPtr audioClip, float delay);
  static inline PerRun<Ref<CommonAudioController>> instance_;  // the one that was created last
};

}  // namespace minigame
