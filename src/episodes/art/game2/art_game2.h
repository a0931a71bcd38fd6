// A picture of the sea is coloured with a magic wand.
#pragma once

#include "engine/scene/audio.h"
#include "minigame/kit/wand_painting.h"

namespace art::game2 {
using namespace minigame;

class ArtGame2 : public WandPainting {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  Routine OverallTurnOff();
  void EnableCover(bool enable);  // what covers the picture, and the pins that hold it
  void CheckGameEnded() override;

  ClipPtr introAC, taskAC;
  Ref<AudioSource> magicStickSound;  // plays all the time, and is heard while the finger is down

 private:
  void SoundWand(bool on) override { magicStickSound->muted = !on; }
  bool IsColoured(float left) override;
};

}  // namespace art::game2
