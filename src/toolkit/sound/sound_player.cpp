#include "toolkit/sound/sound_player.h"

#include <utility>

#include "engine/screen/controls.h"

namespace toolkit {
namespace {
const engine::Registered<SoundPlayer> kSoundPlayer("toolkit/SoundPlayer");
constexpr double kClickSeconds = 0.4;
}  // namespace

void SoundPlayer::Fields(engine::FieldList& f) {
  f("uiSounds", _uiSounds);
  f.Does<SoundPlayer, void>("PlayClickSound", &SoundPlayer::PlayClickSound);
}

void SoundPlayer::OnStart() {
  if (!_uiSounds) _uiSounds = engine::LoadData<UIKitSounds>("settings/ui-sounds");
  if (const auto button = Object().Get<engine::Button>()) button->onClick.Add({this, [this] { PlayClickSound(); }});
}

void SoundPlayer::OnDisabled() {  // ends the wait that would have cleared these
  _clickCallback = nullptr;
  _isPlaying = false;
}

void SoundPlayer::PlayClickSound(engine::Callback<> onFinishCallback) {
  if (_clickCallback) return;
  _clickCallback = std::move(onFinishCallback);
  if (!std::exchange(_isPlaying, true)) engine::WorldSounds().Play(_uiSounds->SoundClick, engine::SoundKind::Interface);
  Run(Finish());
}

engine::Routine SoundPlayer::Finish() {
  co_await engine::Seconds(kClickSeconds);
  _isPlaying = false;
  std::exchange(_clickCallback, nullptr)();
}

}  // namespace toolkit
