#include "episodes/ants/game1/hidden_object.h"

#include <cmath>

#include "engine/scene/camera.h"
#include "minigame/kit/home.h"

namespace ants::game1 {

static const Registered<HiddenObject> kHiddenObject("ants.game1/HiddenObject");
static const Registered<Hedgehog> kHedgehog("ants.game1/Hedgehog");
static const Registered<Ants> kAnts("ants.game1/Ants");

void HiddenObject::Fields(FieldList& f) {
  f("Offset", Offset)("_skeletonAnimation", _skeletonAnimation)("_actionAnimationName", _actionAnimationName);
  f("_soundSequence", _soundSequence);
}

void HiddenObject::Activate(int sortingOrder) {
  Object().SetLocalPosition(Offset);
  SetOrderOfAll(Object(), sortingOrder - 2);
  PlaySoundsAsync();
}

Task<> HiddenObject::PlaySoundsAsync() { return PlayInTurn(_soundSequence.size()); }

Task<> HiddenObject::PlayInTurn(std::size_t count) {
  for (std::size_t i = 0; i < count; ++i) co_await PlaySoundEffectAsync(_soundSequence[i]);
}

// ---- the hedgehog

void Hedgehog::Fields(FieldList& f) {
  HiddenObject::Fields(f);
  f("_idleAnimationName", _idleAnimationName);
}

void Hedgehog::Activate(int sortingOrder) {
  HiddenObject::Activate(sortingOrder);
  for (const auto& figure : _skeletonAnimation) {
    figure->Play(0, _actionAnimationName);
    figure->Queue(0, _idleAnimationName, kLoop);
  }
}

// ---- the ants

void Ants::Fields(FieldList& f) {
  HiddenObject::Fields(f);
  f("_targetAwayPositionX", _targetAwayPositionX)("_speed", _speed);
  f("_targetCameraZoom", _targetCameraZoom)("_zoomDuration", _zoomDuration);
}

void Ants::Activate(int sortingOrder) {
  HiddenObject::Activate(sortingOrder);
  MoveAwayAsync();
}

Task<> Ants::PlaySoundsAsync() { return PlayInTurn(_soundSequence.size() - 1); }

Task<> Ants::ZoomCamera() {
  const Ref<Camera> camera = Camera::Main();
  const float before = camera->size, after = _targetCameraZoom;
  TweenPart([=](float part) { camera->size = Lerp(before, after, part); }, _zoomDuration);
  co_await MoveTo(camera->Object(), Object().Position().XY(), _zoomDuration);
}

Task<> Ants::MoveAwayAsync() {
  co_await ZoomCamera();
  co_await Seconds(1);
  for (const auto& ant : _skeletonAnimation) ant->Play(0, _actionAnimationName, kLoop);
  const int steps = PlaySoundEffect(_soundSequence.back(), true);
  const float way = std::fabs(Object().Position().x - _targetAwayPositionX);
  co_await MoveXTo(Object(), _targetAwayPositionX, way / _speed).Ease(Ease::Linear);
  StopSoundEffect(steps);
}

}  // namespace ants::game1
