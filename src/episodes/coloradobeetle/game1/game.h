// The picture of a beetle on its leaf comes out under a magic wand.
#pragma once

#include "engine/scene/audio.h"
#include "minigame/kit/wand_painting.h"

namespace coloradobeetle::game1 {
using namespace minigame;

class ColoradoBeetleGame1 : public WandPainting {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  ClipPtr round_1_intro, round_1_task, sceneTransitionSound;
  Ref<AudioSource> magicStickSound;  // plays all the time, and is heard while stars fly

 private:
  bool IsOnPicture(const Pointer& finger) const override { return finger.hit && finger.hit->name == "colorArea"; }
  void SoundWand(bool on) override { magicStickSound->muted = !on; }
  bool IsColoured(float left) override { return left <= 0.01f; }
};

}  // namespace coloradobeetle::game1
