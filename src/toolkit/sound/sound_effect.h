// Sounds, voices and music of pages and players, remembered so that all of a kind can be stopped at once. A new voice
// silences the one before, and so does new music.
#pragma once

#include "toolkit/sound/audio_controller.h"

namespace toolkit::SoundEffect {

int PlaySound(AudioControllerRef audioPlayer, ClipPtr clip, float volume = 1, bool loop = false);
void StopSound(AudioControllerRef audioPlayer, int id);
void StopAllSounds(AudioControllerRef audioPlayer);

int PlayVoice(AudioControllerRef audioPlayer, ClipPtr clip, float volume = 1, bool loop = false);
void StopVoice(AudioControllerRef audioPlayer, int id);
void StopAllVoice(AudioControllerRef audioPlayer);

int PlayMusic(AudioControllerRef musicPlayer, ClipPtr clip, float volume = 1);  // -111 when it is playing already
void StopMusic(AudioControllerRef musicPlayer, int indexOfAudio);
void StopAllMusic(AudioControllerRef musicPlayer);

inline void MuteMusic(AudioControllerRef audioController, bool enabled) { audioController->SetMusicEnabled(enabled); }
inline void MuteSound(AudioControllerRef audioController, bool enabled) { audioController->SetSoundEnabled(enabled); }

}  // namespace toolkit::SoundEffect
