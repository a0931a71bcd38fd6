// What the buttons of the developers' sound scenes do.
#pragma once

#include <vector>

#include "toolkit/sound/background_music.h"

namespace workshop {

using namespace engine;
// Starts the menu melody or opens the test scene. Scenes reach the methods by the strings given to
// `Does`, so those must stay when a method is renamed.
class TestAudio : public Component {
 public:
  void Fields(FieldList& f) override {
    f.Does("PlayMenuMelody", &TestAudio::PlayMenuMelody).Does("LoadGameTest", &TestAudio::LoadGameTest);
  }
  void PlayMenuMelody() { toolkit::BackgroundMusic::PlayMainMenuBackgroundMusic(); }
  void LoadGameTest() { World::Now().LoadScene("GameTest"); }
};

// Switches between the two melodies and plays single sounds from a list that the scene fills; with
// an empty list `PlayRandomSound` does nothing.
class TestGameAudio : public Component {
 public:
  void Fields(FieldList& f) override {
    f("sounds", sounds).Does("PlayGameMelody", &TestGameAudio::PlayGameMelody);
    f.Does("PlayMenuMelody", &TestGameAudio::PlayMenuMelody).Does("PlayRandomSound", &TestGameAudio::PlayRandomSound);
  }
  void PlayGameMelody() { toolkit::BackgroundMusic::PlayGameBackgroundMusic(); }
  void PlayMenuMelody() { toolkit::BackgroundMusic::PlayMainMenuBackgroundMusic(); }
  void PlayRandomSound();

  std::vector<ClipPtr> sounds;
};

}  // namespace workshop
