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

SoundSource& AudioSource::Source() {
  if (!source_) source_ = std::make_unique<SoundSource>(WorldSounds(), SoundKind::Sound);
  return *source_;
}

void AudioSource::OnEnabled() {
  if (playsAtOnce) Play();
}
void AudioSource::OnDisabled() { source_.reset(); }

void AudioSource::OnUpdate() {  // what was set since is heard at once
  if (!source_) return;
  source_->loop = loop;
  source_->muted = muted;
  source_->volume = volume;
}

void AudioSource::Play() {
  if (!IsWorking()) return;
  Source().clip = clip;
  OnUpdate();
  source_->Play();
}
void AudioSource::PlayOnce(ClipPtr other, float atVolume) {
  if (IsWorking()) Source().PlayOnce(std::move(other), atVolume);  // the source counts its own volume
}
void AudioSource::Stop() {
  if (source_) source_->Stop();
}
void AudioSource::Pause() {
  if (source_) source_->Pause();
}
void AudioSource::Resume() {
  if (source_) source_->Resume();
}

}  // namespace engine
