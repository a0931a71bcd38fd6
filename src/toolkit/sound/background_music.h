// The melody of the menus and that of the games. The menu's waits while a game plays its own, and goes on where it was.
#pragma once

#include <string>

#include "toolkit/sound/audio_controller.h"

namespace toolkit {

class BackgroundMusic : public Component {
 public:
  void OnStart() override;  // takes the controller that all share; nothing can be heard before

  static void PlayMainMenuBackgroundMusic(const std::string& pathToMenuMelodyFromResources = "sounds/menu-melody");
  static void PlayMainMenuBackgroundMusic(ClipPtr music);
  static void PlayGameBackgroundMusic(const std::string& pathToGameMelodyFromResources = "sounds/game-melody");
  static void PlayGameBackgroundMusic(ClipPtr g_melody);
  static void PauseAllBackgroundMusics();

  static void MuteBackgroundMusic(bool mute);
  static bool IsBackgroundMusicMuted();
  static void SetVolume(float value);    // of all music, in this run: what parents have chosen stays
  static void SoundVolume(float value);  // of all sounds

  static inline PerRun<Event<bool>> SoundEndableSwitched;  // after each mute: can music be heard now?
};

// What the parents' switches mean: without music it is muted, too; sounds are those of games and those of menus.
void SetMusicSwitch(float volume);
void SetSoundSwitch(float volume);

}  // namespace toolkit
