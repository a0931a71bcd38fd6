// The numbers of the honey rain. Seconds, unless it says otherwise.
#pragma once

#include "engine/scene/fields.h"
#include "engine/scene/tweens.h"

namespace episode36::game3 {
using namespace engine;

struct Episode36Game3 {
  int TimerInterval = 1000;                                            // milliseconds from one thing to the next
  int StonePickRate = 3;                                               // so many of ten are stones
  int NextItemInterval = 2;                                            // places from one thing to the next
  float JarObjectsScaleDuration = 0.5f, JarStoneScaleDuration = 0.7f;  // a drop jumps in, a stone bounces off
  float MovingStoneDuration = 3, MovingHoneyDuration = 3;
  float MovingObjectsFinalPosition = -7;  // height
  Ease MovingObjectsEase = Ease::Linear;

  void Fields(FieldList& f) {
    f("TimerInterval", TimerInterval)("StonePickRate", StonePickRate)("NextItemInterval", NextItemInterval);
    f("JarObjectsScaleDuration", JarObjectsScaleDuration)("JarStoneScaleDuration", JarStoneScaleDuration);
    f("MovingStoneDuration", MovingStoneDuration)("MovingHoneyDuration", MovingHoneyDuration);
    f("MovingObjectsFinalPosition", MovingObjectsFinalPosition)("MovingObjectsEase", MovingObjectsEase);
  }
};

}  // namespace episode36::game3
