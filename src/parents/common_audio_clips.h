// The clips of common interface sounds: a data asset.
#pragma once

#include "engine/machine/sound.h"
#include "engine/scene/fields.h"

namespace EngineUtils {

struct CommonAudioClips {
  void Fields(engine::FieldList& f) {
    f("clickClip", clickClip)("getClip", getClip);
    f("parentalGateNumberClickClip", parentalGateNumberClickClip)("parentalGateRightClip", parentalGateRightClip);
    f("parentalGateWrongClip", parentalGateWrongClip);
  }
  engine::ClipPtr clickClip, parentalGateNumberClickClip, parentalGateRightClip, parentalGateWrongClip, getClip;
};

}  // namespace EngineUtils
