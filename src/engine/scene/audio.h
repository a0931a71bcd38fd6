// Sound in the world: the sounds of this run, and loudspeakers that stand on objects.
#pragma once

#include "engine/machine/sound.h"
#include "engine/scene/fields.h"
#include "engine/scene/scene.h"

namespace engine {

template <>
ClipPtr LoadAsset<Clip>(const std::string& path);

// All sounds of the running world. They follow its game time, end with their scene unless told to survive it, and
// stand still while the app is paused.
Sounds& WorldSounds();

// Silent while it does not work.
class AudioSource : public Component, public SoundSource {
 public:
  AudioSource() : SoundSource(WorldSounds(), SoundKind::Sound) {}
  void Fields(FieldList& f) override {
    f("clip", clip)("loop", loop)("volume", volume)("muted", muted)("playsAtOnce", playsAtOnce);
  }
  void OnEnabled() override;
  void OnDisabled() override { Stop(); }

  bool playsAtOnce = false;

  void Play();
  void PlayOnce(ClipPtr other, float ownVolume = 1);
};

}  // namespace engine
