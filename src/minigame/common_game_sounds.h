// The sounds that all games have in common: a data asset.
#pragma once

#include "engine/scene/audio.h"

namespace minigame {
using namespace engine;

struct CommonGameSounds {
  ClipPtr GetSoundEffect;         // something is taken
  ClipPtr FinalSoundEffect;       // the game is won
  ClipPtr FinalSoundEffect1;      // a level is done
  ClipPtr WrongSoundEffect;       // a wrong choice or place
  ClipPtr RightSoundEffect;       // a right one
  ClipPtr ObjectPutSoundEffect;   // something is put in its place
  ClipPtr FliesSoundEffect;       // something flies
  ClipPtr AppearSoundEffect;      // something comes into view
  ClipPtr TurnOverSoundEffect;    // a card turns over
  ClipPtr AppearanceSoundEffect;  // everything comes into view at the start
  ClipPtr SceneTransitionSound;   // from one part of the game to the next
  ClipPtr ShelfAppearSound;       // the shelf of things comes in
  ClipPtr ClickSound;             // a tap on a button or a thing

  void Fields(FieldList& f) {
    f("GetSoundEffect", GetSoundEffect)("FinalSoundEffect", FinalSoundEffect)("FinalSoundEffect1", FinalSoundEffect1);
    f("WrongSoundEffect", WrongSoundEffect)("RightSoundEffect", RightSoundEffect);
    f("ObjectPutSoundEffect", ObjectPutSoundEffect)("FliesSoundEffect", FliesSoundEffect);
    f("AppearSoundEffect", AppearSoundEffect)("TurnOverSoundEffect", TurnOverSoundEffect);
    f("AppearanceSoundEffect", AppearanceSoundEffect)("SceneTransitionSound", SceneTransitionSound);
    f("ShelfAppearSound", ShelfAppearSound)("ClickSound", ClickSound);
  }

  static std::shared_ptr<CommonGameSounds> Usual() { return LoadData<CommonGameSounds>("settings/common-game-sounds"); }
};

}  // namespace minigame
