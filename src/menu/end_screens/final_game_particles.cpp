#include "menu/end_screens/final_game_particles.h"

#include "engine/base/log.h"
#include "engine/scene/camera.h"

namespace menu {

using namespace engine;

static const Registered<FinalGameParticles> kFinalGameParticles("menu/FinalGameParticles");

constexpr float kDarkness = 0.85f, kFadeSeconds = 0.5f;
constexpr float kLeastTapSpeed = 5, kMostTapSpeed = 20, kTapSize = 0.5f;

void FinalGameParticles::Fields(FieldList& f) {
  f("particleSystems", _particleSystems)("particleSounds", _particleSounds)("canvasRect", _canvasRectTransform);
  f("fadeImage", _fadeImage)("entryParticleCount", _entryParticleCount);
}

void FinalGameParticles::OnEnabled() { FadeTo(_fadeImage, kDarkness, kFadeSeconds); }

void FinalGameParticles::PlayRandomParticles() {
  for (int i = 0; i < _entryParticleCount; ++i) PlayEffect({}, true);
}

void FinalGameParticles::OnPointerDown(Pointer& pointer) {
  if (const auto camera = Camera::Main()) {
    const Vec2 point = camera->ToWorld(pointer.place);
    Log("pospospos: " + std::to_string(point.x) + " " + std::to_string(point.y));
  }
  PlayEffect(_canvasRectTransform->FromScreen(pointer.place) - _canvasRectTransform->Local().Centre(), false);
}

template <class T>
static const T& PickOne(const std::vector<T>& list) {
  return list[static_cast<std::size_t>(RandomInt(0, static_cast<int>(list.size()) - 1))];
}

void FinalGameParticles::PlayEffect(Vec2 place, bool isEntryEffect) {
  if (!_particleSounds.empty()) WorldSounds().Play(PickOne(_particleSounds), SoundKind::Sound);
  if (_particleSystems.empty()) return;
  const auto system = PickOne(_particleSystems);
  system->Area().SetAnchoredPlace(place);
  if (!isEntryEffect) {
    const float speed = RandomFloat(kLeastTapSpeed, kMostTapSpeed);
    system->emitter.settings.speed = {speed, speed};
    system->emitter.settings.size = {kTapSize, kTapSize};
  }
  system->emitter.Stop();  // a burst begins anew
  system->emitter.Play();
}

Task<> FinalGameParticles::FadeCompletely() {
  KillTweens(_fadeImage);
  co_await FadeTo(_fadeImage, 1, kFadeSeconds);
}

}  // namespace menu
