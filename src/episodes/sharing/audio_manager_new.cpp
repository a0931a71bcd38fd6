#include "episodes/sharing/audio_manager_new.h"

namespace sharing {
static const Registered<AudioManagerNew> kAudio("sharing/AudioManagerNew");
}
