#include "minigame/test_audio.h"

namespace minigame {

static const Registered<TestAudio> kTestAudio("minigame/TestAudio");
static const Registered<TestGameAudio> kTestGameAudio("minigame/TestGameAudio");

void TestGameAudio::PlayRandomSound() {
  if (sounds.empty()) return;
  const int one = RandomInt(0, static_cast<int>(sounds.size()) - 1);
  (*AudioManager::audioController)->PlayAudioClip2D(sounds[static_cast<std::size_t>(one)], 1, false);
}

}  // namespace minigame
