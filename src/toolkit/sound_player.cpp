#include "toolkit/sound_player.h"

#include <utility>

#include "engine/controls.h"

namespace toolkit {
namespace {
const engine::Registered<SoundPlayer> kSoundPlayer("toolkit/SoundPlayer");
constexpr double kClickSeconds = 0.4;
}  // namespace

void SoundPlayer::Fields(engine::FieldList& f) {
  f("uiSounds", uiSounds);
  f.Does<SoundPlayer, void>("PlayClickSound", &SoundPlayer::PlayClickSound);
}

void SoundPlayer::OnStart() {
  if (const auto button = Object().Get<engine::Button>()) button->onClick.Add({this, [this] { PlayClickSound(); }});
}

void SoundPlayer::OnDisabled() {  // ends the wait that would have cleared these
  clickCallback_ = nullptr;
  isPlaying_ = false;
}

void SoundPlayer::PlayClickSound(engine::Callback<> onFinishCallback) {
  if (clickCallback_) return;
  clickCallback_ = std::move(onFinishCallback);
  if (!std::exchange(isPlaying_, true)) engine::WorldSounds().Play(uiSounds->SoundClick, engine::SoundKind::Interface);
  Run(Finish());
}

engine::Routine SoundPlayer::Finish() {
  co_await engine::Seconds(kClickSeconds);
  isPlaying_ = false;
  std::exchange(clickCallback_, nullptr)();
}

}  // namespace toolkit
