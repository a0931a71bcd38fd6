#include "engine/scene/audio.h"

#include "engine/scene/world.h"

namespace engine {
namespace {

const Registered<AudioSource> kAudioSource("AudioSource");

struct RunningSounds {
  RunningSounds() {
    World& world = World::Now();
    world.At(Phase::Sound, [this](float seconds) { sounds.Step(seconds); });
    world.onSceneLeft.Add([this] { sounds.EndScene(); });
  }
  Sounds sounds;
};

}  // namespace

template <>
ClipPtr LoadAsset<Clip>(const std::string& path) {
  return LoadClip(path);
}

Sounds& WorldSounds() { return World::Now().Service<RunningSounds>().sounds; }

void AudioSource::OnEnabled() {
  if (playsAtOnce) Play();
}
void AudioSource::Play() {
  if (IsWorking()) SoundSource::Play();
}
void AudioSource::PlayOnce(ClipPtr other, float ownVolume) {
  if (IsWorking()) SoundSource::PlayOnce(std::move(other), ownVolume);
}

}  // namespace engine
