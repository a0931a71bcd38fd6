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

class AudioSource : public Component {
 public:
  void Fields(FieldList& f) override {
    f("clip", clip)("loop", loop)("volume", volume)("muted", muted)("playsAtOnce", playsAtOnce);
  }
  void OnEnabled() override;
  void OnUpdate() override;
  void OnDisabled() override;

  ClipPtr clip;
  bool loop = false, muted = false, playsAtOnce = false;
  float volume = 1;

  void Play();
  void PlayOnce(ClipPtr other, float volume = 1);
  void Stop();
  void Pause();
  void Resume();
  bool IsPlaying() const { return source_ && source_->IsPlaying(); }
  double Seconds() const { return source_ ? source_->Seconds() : 0; }

 private:
  SoundSource& Source();
  std::unique_ptr<SoundSource> source_;
};

}  // namespace engine
