#include "minigame/common_audio_controller.h"

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace minigame {
namespace {

const Registered<CommonAudioController> kCommonAudioController("minigame/CommonAudioController");

bool IsThere(const ClipPtr& clip) {
  if (!clip) LogError("[CommonAudioController] Audio clip is null");
  return clip != nullptr;
}

}  // namespace

void CommonAudioController::OnCreated() { *instance_ = this; }

void CommonAudioController::PlaySound(ClipPtr audioClip) {
  if (IsThere(audioClip)) WorldSounds().Play(std::move(audioClip));
}

void CommonAudioController::PlaySound(ClipPtr audioClip, float delay) {
  if (!IsThere(audioClip)) return;
  const Ref<CommonAudioController> instance = *instance_;
  if (!instance) return LogError("[CommonAudioController] There is no controller for a delayed sound");
  instance->Run(instance->PlayLater(std::move(audioClip), delay));
}

Routine CommonAudioController::PlayLater(ClipPtr audioClip, float delay) {
  co_await Seconds(delay);
  PlaySound(audioClip);
}

}  // namespace minigame
