#include "toolkit/sound/background_music.h"

namespace toolkit {
namespace {

const Registered<BackgroundMusic> kBackgroundMusic("toolkit/BackgroundMusic");
constexpr int kNone = -1111;

struct State {
  AudioControllerRef player;
  int menuBgMusicID = kNone, gameBgMusicID = kNone;
  ClipPtr menuMelody, gameMelody;
};
PerRun<State> s_state;

}  // namespace

void BackgroundMusic::OnStart() {
  if (!s_state->player) s_state->player = *AudioManager::audioController;
}

void BackgroundMusic::PlayMainMenuBackgroundMusic(ClipPtr music) {
  State& now = *s_state;
  if (!music || !now.player) return;
  now.player->StopPlayingMusicClip(now.gameBgMusicID);
  if (music == now.menuMelody && now.menuBgMusicID != kNone) return now.player->ResumeClipIfInPause(now.menuBgMusicID);
  now.player->StopPlayingMusicClip(now.menuBgMusicID);
  now.menuMelody = music;
  now.menuBgMusicID = now.player->PlayMusicClip(music, 1);
}

void BackgroundMusic::PlayGameBackgroundMusic(ClipPtr g_melody) {
  State& now = *s_state;
  if (g_melody) now.gameMelody = g_melody;
  if (!now.gameMelody || !now.player) return;
  now.player->PausePlayingClip(now.menuBgMusicID);
  if (now.player->IsMusicClipCodePlaying(now.gameBgMusicID)) return;
  now.player->StopPlayingMusicClip(now.gameBgMusicID);  // it may be paused
  now.gameBgMusicID = now.player->PlayMusicClip(now.gameMelody, 1);
}

void BackgroundMusic::PlayMainMenuBackgroundMusic(const std::string& pathToMenuMelodyFromResources) {
  PlayMainMenuBackgroundMusic(FindClip(pathToMenuMelodyFromResources));
}
void BackgroundMusic::PlayGameBackgroundMusic(const std::string& pathToGameMelodyFromResources) {
  PlayGameBackgroundMusic(FindClip(pathToGameMelodyFromResources));
}

void BackgroundMusic::PauseAllBackgroundMusics() {
  if (!s_state->player) return;
  s_state->player->PausePlayingClip(s_state->menuBgMusicID);
  s_state->player->PausePlayingClip(s_state->gameBgMusicID);
}

void BackgroundMusic::MuteBackgroundMusic(bool mute) {
  if (!s_state->player) return;
  s_state->player->SetMusicEnabled(!mute);
  (*SoundEndableSwitched)(s_state->player->IsMusicEnabled());
}

bool BackgroundMusic::IsBackgroundMusicMuted() { return s_state->player && !s_state->player->IsMusicEnabled(); }
void BackgroundMusic::SetVolume(float value) {
  if (s_state->player) s_state->player->LowerMusic(value);
}
void BackgroundMusic::SoundVolume(float value) {
  if (s_state->player) s_state->player->SetSoundVolume(value);
}

void SetMusicSwitch(float volume) {
  engine::WorldSounds().SetVolume(engine::SoundKind::Music, volume);
  BackgroundMusic::MuteBackgroundMusic(volume < 1e-6f);
}
void SetSoundSwitch(float volume) {
  for (const auto kind : {engine::SoundKind::Sound, engine::SoundKind::Interface})
    engine::WorldSounds().SetVolume(kind, volume);
}

}  // namespace toolkit
