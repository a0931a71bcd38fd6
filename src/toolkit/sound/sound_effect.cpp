#include "toolkit/sound/sound_effect.h"

#include <string>
#include <vector>

namespace toolkit::SoundEffect {
namespace {

constexpr int kNone = -111;
struct State {
  std::vector<int> allPlayingSoundIds, allPlayingVoiceIds, allPlayingMusicIds;
  int lastPlayingVoiceId = kNone, lastPlayingMusicId = kNone;
  std::string lastPlayingMusicName;
};
PerRun<State> s_state;

void StopAll(AudioControllerRef& player, const std::vector<int>& ids) {
  for (const int id : ids) player->StopPlayingClip(id);
}

}  // namespace

int PlaySound(AudioControllerRef audioPlayer, ClipPtr clip, float volume, bool loop) {
  const int id = audioPlayer->PlayAudioClip2D(std::move(clip), volume, loop);
  s_state->allPlayingSoundIds.push_back(id);
  return id;
}
void StopSound(AudioControllerRef audioPlayer, int id) {
  std::erase(s_state->allPlayingSoundIds, id);
  audioPlayer->StopPlayingClip(id);
}
void StopAllSounds(AudioControllerRef audioPlayer) { StopAll(audioPlayer, s_state->allPlayingSoundIds); }

int PlayVoice(AudioControllerRef audioPlayer, ClipPtr clip, float volume, bool loop) {
  if (s_state->lastPlayingVoiceId != kNone) StopVoice(audioPlayer, s_state->lastPlayingVoiceId);
  const int id = audioPlayer->PlayAudioClip2D(std::move(clip), volume, loop);
  s_state->lastPlayingVoiceId = id;
  s_state->allPlayingVoiceIds.push_back(id);
  return id;
}
void StopVoice(AudioControllerRef audioPlayer, int id) {
  std::erase(s_state->allPlayingVoiceIds, id);
  audioPlayer->StopPlayingClip(id);
}
void StopAllVoice(AudioControllerRef audioPlayer) { StopAll(audioPlayer, s_state->allPlayingVoiceIds); }

int PlayMusic(AudioControllerRef musicPlayer, ClipPtr clip, float volume) {
  if (s_state->lastPlayingMusicId != kNone) {
    if (!s_state->lastPlayingMusicName.empty() && s_state->lastPlayingMusicName == clip->Name()) return kNone;
    StopMusic(musicPlayer, s_state->lastPlayingMusicId);
  }
  s_state->lastPlayingMusicName = clip->Name();
  const int id = musicPlayer->PlayMusicClip(std::move(clip), volume);
  s_state->lastPlayingMusicId = id;
  s_state->allPlayingMusicIds.push_back(id);
  return id;
}
void StopMusic(AudioControllerRef musicPlayer, int indexOfAudio) {
  s_state->lastPlayingMusicName.clear();
  std::erase(s_state->allPlayingMusicIds, indexOfAudio);
  musicPlayer->StopPlayingMusicClip(indexOfAudio);
}
void StopAllMusic(AudioControllerRef musicPlayer) { StopAll(musicPlayer, s_state->allPlayingMusicIds); }

}  // namespace toolkit::SoundEffect
