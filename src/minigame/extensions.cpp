/*
 * Helper functions that work directly on the objects given to them and keep no state of their own.
 * Those for opacity, layer and order share ForEach, which visits the object and, if asked, what is
 * below it. The animated ones are tasks built on tweens.
 */
#include "minigame/extensions.h"

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "minigame/wobble.h"

namespace minigame {
namespace {

template <class T>
void Fade(Ref<SceneObject> obj, float opacity, bool recursively) {
  ForEach<T>(obj, recursively, [&](T& item) { item.colour.a = opacity; });
}

}  // namespace

// ---- places, fingers and feedback

inline namespace TransformExtension {

void SetColliderEnabled(Ref<SceneObject> item, bool enabled) {
  if (const auto collider = item->Get<Collider>()) collider->SetOn(enabled);
}
// Empty entries in the list are skipped here, because the single version needs a real object.
void SetItemsColliderEnabled(const SceneObjects& list, bool enabled) {
  for (const auto& item : list)
    if (item) SetColliderEnabled(item, enabled);
}

Vec3 ConvertScreenToWorld(Vec2 screenPosition) { return Camera::Main()->ToWorld(screenPosition); }

Vec2 GetTouchDeltaPosition(Ref<SceneObject> touchedTransform, Vec2 touchedPosition) {
  return touchedTransform->Position().XY() - ConvertScreenToWorld(touchedPosition).XY();
}

// An object at (3, 2) pressed at world place (2.5, 2) has the delta (0.5, 0). With the finger at
// (4, 1) it goes to (4.5, 1), so it does not jump to the finger.
void MoveToPosition(Ref<SceneObject> touchedTransform, Vec2 touchedPosition, Vec2 deltaPosition) {
  touchedTransform->SetPosition(ConvertScreenToWorld(touchedPosition) + deltaPosition);
}

Task<> DoShake(Ref<SceneObject> transform, Callback<Ref<SceneObject>> actionOnComplete, int rotation, float duration) {
  const float angle = static_cast<float>(rotation);
  // The middle swing crosses twice the angle, from -10 to 10 by default, and so gets twice the
  // time: 0.15, 0.3 and 0.15 seconds keep the speed even, 0.6 in all.
  co_await Wobble(transform,
                  {.angles = {-angle, angle, 0}, .seconds = {duration, 2 * duration, duration}, .addsUp = true});
  actionOnComplete(transform);
}

Task<> DoReflection(Ref<SceneObject> touchTransform, float originalScale, float addScale, float rotation,
                    float duration) {
  // Quick taps would otherwise leave several tweens pulling at once. The size to go back to is
  // given by the caller and not read from the object, so a tap in mid-swell cannot make it grow
  // for good.
  KillTweens(touchTransform);
  TurnTo(touchTransform, rotation, duration);
  co_await ScaleTo(touchTransform, originalScale + addScale, duration);
  // The object may have been destroyed during the wait, hence the check. The way back is started
  // but not awaited.
  if (touchTransform) ScaleTo(touchTransform, originalScale, duration);
}

}  // namespace TransformExtension

// ---- whole trees of objects

inline namespace SceneObjectExtension {

void SetSpriteRendererOpacity(Ref<SceneObject> obj, float opacity, bool recursively) {
  Fade<Sprite>(obj, opacity, recursively);
}
void SetOpacity(Ref<SceneObject> obj, float opacity, bool recursively) {
  Fade<Image>(obj, opacity, recursively);
  Fade<Sprite>(obj, opacity, recursively);
  Fade<FigureImage>(obj, opacity, recursively);
  // A figure in the world fades through the alpha of the Actor beside it, not through a colour;
  // without an Actor it stays as it is.
  ForEach<FigureSprite>(obj, recursively, [&](FigureSprite& figure) {
    if (const auto actor = figure.Object().Get<Actor>()) actor->alpha = opacity;
  });
}

void SetSortingLayer(Ref<SceneObject> obj, const std::string& layerName, bool recursively) {
  ForEach<Drawn>(obj, recursively, [&](Drawn& drawn) { drawn.SetLayer(layerName); });
}
void SetOrderInLayer(Ref<SceneObject> obj, int zOrder, bool recursively) {
  ForEach<Drawn>(obj, recursively, [&](Drawn& drawn) { drawn.order = zOrder; });
}
}  // namespace SceneObjectExtension

// ---- figures

inline namespace SkeletonAnimationExtension {

float SkeletalAnimationDuration(Ref<Actor>, const std::string& animationName) { return Figure::Seconds(animationName); }

// The lengths are simply added, so 1.5 and 0.5 seconds give 2, and an empty list gives 0.
float SkeletalAnimationsTime(Ref<Actor> skeletonAnimation, const std::vector<std::string>& animationNames) {
  float seconds = 0;
  for (const auto& name : animationNames) seconds += SkeletalAnimationDuration(skeletonAnimation, name);
  return seconds;
}

void AnimateRig(Ref<Actor> skeletonAnimation, const std::vector<std::string>& animationSequence, int trackId,
                bool loop) {
  for (const auto& name : animationSequence) {
    // First and last are told by address, not by text, so a sequence such as idle, wave, idle
    // loops only its final idle. A single name is both: it is played at once and may loop.
    const bool loops = loop && &name == &animationSequence.back();
    if (&name == &animationSequence.front()) skeletonAnimation->Play(trackId, name, loops);
    else skeletonAnimation->Queue(trackId, name, loops);
  }
}

// Does nothing if the actor is null or has no FigureSprite beside it.
void SetSortingOrder(Ref<Actor> item, int order) {
  if (const auto sprite = item ? item->Object().Get<FigureSprite>() : nullptr) sprite->order = order;
}

}  // namespace SkeletonAnimationExtension

}  // namespace minigame
