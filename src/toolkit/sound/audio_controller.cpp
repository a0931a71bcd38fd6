#include "toolkit/sound/audio_controller.h"

#include <algorithm>
#include <cstdio>

namespace toolkit {
namespace {

const Registered<AudioManager> kAudioManager("toolkit/AudioManager");
constexpr float kNearDistance = 0.4f;     // of a sound with a place, in world units
constexpr float kPitchDifference = 0.1f;  // so that footsteps do not sound like a machine

}  // namespace

AudioController::AudioController()
    : sounds_{SavableValue<bool>("SoundManager.Audio.AudioController.soundEnabled", true),
              SavableValue<float>("SoundManager.Audio.AudioController.soundVolume", 1)},
      music_{SavableValue<bool>("SoundManager.Audio.AudioController.musicEnabled", true),
             SavableValue<float>("SoundManager.Audio.AudioController.musicVolume", 1)} {
  Audio();
}

SceneObject& AudioController::Audio() {
  if (!audio_) audio_ = FindByName("AUDIO");
  if (!audio_) {
    Log("AUDIO NOT FOUND");
    audio_ = MakeObject("AUDIO");
    Survive(audio_);
  }
  return *audio_;
}

// ---- playing

int AudioController::PlayAudioClip2D(ClipPtr clip, float volumeProportion, bool looped) {
  return Play(Audio(), std::move(clip), volumeProportion, looped, {});
}

int AudioController::PlayAudioClip3D(ClipPtr clip, Vec3 position, float maxSoundDistance, float volumeProportion,
                                     bool looped) {
  SceneObject& object = MakeObject("Audio 3D source", Audio());
  object.SetPosition(position);
  SoundSource& source = object.Add<PlayedSound>().source;
  source.place = SoundPlace{position.XY(), kNearDistance, maxSoundDistance};
  source.pitch = 1 + RandomFloat(-kPitchDifference, kPitchDifference);
  return Play(object, std::move(clip), volumeProportion, looped, {.is3Dsound = true});
}

int AudioController::PlayMusicClip(ClipPtr clip, float volumeProportion) {
  char volume[32];
  std::snprintf(volume, sizeof volume, "%g", static_cast<double>(MusicVolume()));
  Log(std::string("musicVolume.Value: ") + volume);
  return Play(Audio(), std::move(clip), volumeProportion, true, {.isMusic = true});
}

int AudioController::Play(SceneObject& on, ClipPtr clip, float volumeProportion, bool looped, AudioSourceData data) {
  Sweep();
  data.source = data.is3Dsound ? on.Get<PlayedSound>() : Ref<PlayedSound>(on.Add<PlayedSound>());
  data.requestedVolume = std::clamp(volumeProportion, 0.0f, 1.0f);
  SoundSource& source = data.source->source;
  source.clip = std::move(clip);
  source.loop = looped;
  source.volume = VolumeOf(data);
  source.Play();
  sourceMedia_[++audioCodeIndex_] = data;
  return audioCodeIndex_;
}

void AudioController::Sweep() {
  std::erase_if(sourceMedia_, [this](const auto& one) {
    const AudioSourceData& data = one.second;
    if (data.source && (data.onPause || data.source->source.IsPlaying())) return false;
    Remove(data);
    return true;
  });
}

void AudioController::Remove(const AudioSourceData& data) {
  if (!data.source) return;
  data.source->source.Stop();
  if (data.is3Dsound) Destroy(data.source->Object());
  else Destroy(Ref<Component>(data.source));
}

// ---- one sound

void AudioController::StopPlayingClip(int audioCode) {
  const auto found = sourceMedia_.find(audioCode);
  if (found == sourceMedia_.end()) return;
  Remove(found->second);
  sourceMedia_.erase(found);
}

void AudioController::PausePlayingClip(int audioCode) {
  const auto found = sourceMedia_.find(audioCode);
  if (found == sourceMedia_.end() || !found->second.source) return;
  found->second.source->source.Pause();
  found->second.onPause = true;
}

void AudioController::ResumeClipIfInPause(int audioCode) {
  const auto found = sourceMedia_.find(audioCode);
  if (found == sourceMedia_.end() || !found->second.source) return;
  found->second.source->source.Resume();
  found->second.onPause = false;
}

bool AudioController::IsAudioClipCodePlaying(int audioCode) const {
  const auto found = sourceMedia_.find(audioCode);
  return found != sourceMedia_.end() && found->second.source && found->second.source->source.IsPlaying();
}

void AudioController::SetSourcePositionTo(int audioCode, Vec3 destinationPos) {
  const auto found = sourceMedia_.find(audioCode);
  if (found == sourceMedia_.end() || !found->second.source) return;
  if (!found->second.is3Dsound) return LogError("try control 2d sound as 3d sound");
  found->second.source->Object().SetPosition(destinationPos);
  found->second.source->source.place->at = destinationPos.XY();
}

// ---- switches and volumes

void AudioController::Channel::Enable(bool isEnabled) {
  if (isEnabled != enabled.Value()) enabled.SetValue(isEnabled);
}
void AudioController::Channel::SetVolume(float to) { volume.SetValue(std::clamp(to, 0.0f, 1.0f)); }

float AudioController::VolumeOf(const AudioSourceData& data) const {
  return data.requestedVolume * (data.isMusic ? music_ : sounds_).Loudness();
}

void AudioController::Retune() {
  for (const auto& [code, data] : sourceMedia_)
    if (data.source) data.source->source.volume = VolumeOf(data);
}

void AudioController::Dispose() {
  sourceMedia_.clear();
  DestroyNow(audio_);
}

}  // namespace toolkit
