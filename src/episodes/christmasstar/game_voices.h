// What is said in one part of a game of this episode.
#pragma once

#include "engine/scene/audio.h"

namespace christmasstar {
using namespace engine;

struct GameVoices {
  void Fields(FieldList& f) {
    f("IntroVoice", IntroVoice)("IntroRoundVoice", IntroRoundVoice)("TaskRoundVoice", TaskRoundVoice);
    f("OutroRoundVoice", OutroRoundVoice)("OutroVoice", OutroVoice);
  }
  ClipPtr IntroVoice, IntroRoundVoice, TaskRoundVoice, OutroRoundVoice, OutroVoice;
};

}  // namespace christmasstar
