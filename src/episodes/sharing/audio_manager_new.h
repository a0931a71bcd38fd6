// What is heard in the games about sharing. Each scene has one with clips of its own.
#pragma once

#include <vector>

#include "engine/scene/audio.h"
#include "engine/scene/scene.h"

namespace sharing {
using namespace engine;

class AudioManagerNew : public Component {
 public:
  void Fields(FieldList& f) override {
    f("_finalSound", _finalSound)("_wrongSound", _wrongSound)("_objectAppearSound", _objectAppearSound);
    f("_appearanceSound", _appearanceSound)("_roundRules", _roundRules)("_otherSounds", _otherSounds);
    f("_compliments", _compliments)("_intro", _intro)("_mainTask", _mainTask);
  }
  ClipPtr _finalSound, _wrongSound, _objectAppearSound, _appearanceSound, _intro, _mainTask;
  std::vector<ClipPtr> _roundRules, _otherSounds, _compliments;
};

}  // namespace sharing
