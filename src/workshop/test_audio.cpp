/*
 * Plays a randomly picked sound through the shared audio controller.
 */
#include "workshop/test_audio.h"

namespace workshop {

static const Registered<TestAudio> kTestAudio("workshop/TestAudio");
static const Registered<TestGameAudio> kTestGameAudio("workshop/TestGameAudio");

void TestGameAudio::PlayRandomSound() {
  // Without this the range would be 0 to -1; three sounds give 0 to 2.
  if (sounds.empty()) return;
  const int one = RandomInt(0, static_cast<int>(sounds.size()) - 1);
  (*toolkit::AudioManager::audioController)->PlayAudioClip2D(sounds[static_cast<std::size_t>(one)], 1, false);
}

}  // namespace workshop
