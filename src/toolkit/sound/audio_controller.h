// The sounds and the music of menus, pages and players. Games have GameAudioManager instead.
//
//   auto& audio = *AudioManager::audioController;
//   const int bee = audio->PlayAudioClip2D(humming, 0.5f, true);
//   audio->StopPlayingClip(bee);
//
// What plays lives on the object "AUDIO", which stays when the scene changes. Two switches and two volumes, one each for
// sounds and for music, are kept in the preferences. Switched off, everything plays on unheard.
#pragma once

#include <map>
#include <memory>

#include "engine/scene/audio.h"
#include "engine/scene/world.h"
#include "toolkit/sound/savable_value.h"

namespace toolkit {

// One sound that plays, on "AUDIO" or on an object of its own below it.
class PlayedSound : public Component {
 public:
  SoundSource source{WorldSounds()};
};

class AudioController {
 public:
  AudioController();

  void SetSoundEnabled(bool isEnabled) { sounds_.Enable(isEnabled), Retune(); }
  void SetMusicEnabled(bool isEnabled) { music_.Enable(isEnabled), Retune(); }
  void SetSoundVolume(float volume) { sounds_.SetVolume(volume), Retune(); }  // 0 to 1
  void SetMusicVolume(float volume) { music_.SetVolume(volume), Retune(); }
  void LowerMusic(float part) { music_.part = part, Retune(); }  // for a while: this is not kept
  bool IsSoundEnabled() const { return sounds_.enabled.Value(); }
  bool IsMusicEnabled() const { return music_.enabled.Value(); }
  float SoundVolume() const { return sounds_.volume.Value(); }
  float MusicVolume() const { return music_.volume.Value(); }

  // Each of these answers a code by which the sound can be found again. Unknown codes do nothing.
  int PlayAudioClip2D(ClipPtr clip, float volumeProportion, bool looped);
  int PlayAudioClip3D(ClipPtr clip, Vec3 position, float maxSoundDistance, float volumeProportion, bool looped);
  int PlayMusicClip(ClipPtr clip, float volumeProportion);  // again and again

  void StopPlayingClip(int audioCode);
  void StopPlayingMusicClip(int audioCode) { StopPlayingClip(audioCode); }
  void PausePlayingClip(int audioCode);
  void ResumeClipIfInPause(int audioCode);
  bool IsAudioClipCodePlaying(int audioCode) const;  // not while paused
  bool IsMusicClipCodePlaying(int audioCode) const { return IsAudioClipCodePlaying(audioCode); }

  void SetAudioListenerToPosition(Vec3 position) { WorldSounds().SetListener(position.XY()); }
  void SetSourcePositionTo(int audioCode, Vec3 destinationPos);

  void Dispose();  // silence: "AUDIO" goes with all that is on it

 private:
  struct AudioSourceData {
    Ref<PlayedSound> source;
    bool isMusic = false, is3Dsound = false, onPause = false;
    float requestedVolume = 1;
  };
  struct Channel {
    SavableValue<bool> enabled;
    SavableValue<float> volume;
    float part = 1;
    void Enable(bool isEnabled);
    void SetVolume(float to);
    float Loudness() const { return enabled.Value() ? volume.Value() * part : 0; }
  };
  SceneObject& Audio();
  int Play(SceneObject& on, ClipPtr clip, float volumeProportion, bool looped, AudioSourceData data);
  void Sweep();
  void Retune();
  void Remove(const AudioSourceData& data);
  float VolumeOf(const AudioSourceData& data) const;

  Channel sounds_, music_;
  Ref<SceneObject> audio_;
  std::map<int, AudioSourceData> sourceMedia_;
  int audioCodeIndex_ = 0;
};
using AudioControllerRef = std::shared_ptr<AudioController>;

// Makes the controller that all share.
class AudioManager : public Component {
 public:
  void OnCreated() override { *audioController = std::make_shared<AudioController>(); }
  static inline PerRun<AudioControllerRef> audioController;
};

}  // namespace toolkit
