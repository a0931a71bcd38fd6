/*
 * Shortcuts that colour, fade, sort, size, place and tween scene objects. The colour and opacity
 * setters mostly go through Tint and Fade, which visit the components of one type and hand the
 * recursive flag on to ForEach. The tween helpers build on the engine's tweens and return one, so
 * that a caller can go on configuring it. Placing objects and timing moves both depend on the
 * visible size.
 */
#include "workshop/more_extensions.h"

#include <algorithm>

#include "toolkit/device/screen_utils.h"

namespace minigame {
namespace {

// In world units, and asked anew at each call, so a changed view counts from the next call on.
Vec2 VisibleSize() { return EngineUtils::ScreenUtils::ScreenSize(); }

template <class T>
void Tint(Ref<SceneObject> obj, Colour colour, bool recursively) {
  // Replaces the whole colour, alpha included: a tint with alpha 1 makes a faded item opaque
  // again. Fade below leaves the other channels alone.
  ForEach<T>(obj, recursively, [&](T& item) { item.colour = colour; });
}
template <class T>
void Fade(Ref<SceneObject> obj, float opacity, bool recursively) {
  ForEach<T>(obj, recursively, [&](T& item) { item.colour.a = opacity; });
}

}  // namespace

inline namespace SceneObjectExtension {

void SetImageColor(Ref<SceneObject> obj, Colour color, bool recursively) { Tint<Image>(obj, color, recursively); }
void SetSpriteRendererColor(Ref<SceneObject> obj, Colour color, bool recursively) {
  Tint<Sprite>(obj, color, recursively);
}
void SetSkeletonGraphicColor(Ref<SceneObject> obj, Colour color, bool recursively) {
  Tint<FigureImage>(obj, color, recursively);
}
void SetColor(Ref<SceneObject> obj, Colour color, bool recursively) {
  SetImageColor(obj, color, recursively);
  SetSpriteRendererColor(obj, color, recursively);
  SetSkeletonGraphicColor(obj, color, recursively);
}

void SetImageOpacity(Ref<SceneObject> obj, float opacity, bool recursively) { Fade<Image>(obj, opacity, recursively); }
void SetSkeletonGraphicOpacity(Ref<SceneObject> obj, float opacity, bool recursively) {
  Fade<FigureImage>(obj, opacity, recursively);
}
void SetSkeletonAnimationOpacity(Ref<SceneObject> obj, float opacity, bool recursively) {
  // The opacity of these figures is kept in the Actor beside them and not in a colour, so Fade
  // can't serve here. A figure without an Actor is passed over.
  ForEach<FigureSprite>(obj, recursively, [&](FigureSprite& figure) {
    if (const auto actor = figure.Object().Get<Actor>()) actor->alpha = opacity;
  });
}
bool IsSortingLayerValid(const std::string& layerName) {
  // Serves as the fallback for names that aren't found. Getting it back means that the layer
  // doesn't exist, which holds as long as no real layer has the number -1.
  constexpr Layer kNone{-1};
  return Layer::Named(layerName, kNone) != kNone;
}
void SetSortingLayerAndOrderInLayer(Ref<SceneObject> obj, const std::string& layerName, int zOrder, bool recursively) {
  SetSortingLayer(obj, layerName, recursively);
  SetOrderInLayer(obj, zOrder, recursively);
}

Vec2 GetSize2D(Ref<SceneObject> obj) {
  const auto rectangle = obj->Get<Rectangle>();
  return rectangle ? rectangle->SizeDelta() : Vec2{};
}
void SetSize2D(Ref<SceneObject> obj, float width, float height) {
  if (const auto rectangle = obj->Get<Rectangle>()) rectangle->SetSizeDelta({width, height});
}

// Callers count from the lower left corner, the world from the middle of the view, hence the shift
// by half the visible size. In a view of 16 by 9, (0, 0) becomes (-8, -4.5) and (8, 4.5) becomes
// the origin. The camera isn't asked, so this fits a view centred on the origin.
void SetToWorldPosition(Ref<SceneObject> obj, Vec3 position) { obj->SetPosition(position - VisibleSize() / 2); }
void SetToWorldPosition(Ref<SceneObject> obj, Vec2 position) { SetToWorldPosition(obj, {position, obj->Position().z}); }

}  // namespace SceneObjectExtension

inline namespace SpriteRendererExtension {
void LoadAsyncAssets(Ref<Sprite> spriteRenderer, const std::string& name) {
  spriteRenderer->SetPicture(LoadPicture(name));
}
}  // namespace SpriteRendererExtension

inline namespace SkeletonAnimationExtension {
void SetAttachmentToSlot(Ref<Actor> skeletonAnimation, const std::string& slotName, const std::string& attachmentName) {
  if (attachmentName.empty()) skeletonAnimation->ClearSlot(slotName);
  else skeletonAnimation->SetPart(slotName, attachmentName);
}
}  // namespace SkeletonAnimationExtension

// ---- tweens

inline namespace TweenExtension {

Tween DoMove2D(Ref<SceneObject> obj, Vec2 position, bool isLocalPosition, float duration, Ease ease, float startDelay) {
  const Vec3 place{position, 0};
  return (isLocalPosition ? MoveLocalTo(obj, place, duration) : MoveTo(obj, place, duration))
      .Ease(ease)
      .Delay(startDelay);
}

Tween DoRotate2D(Ref<SceneObject> obj, float rotation, bool isLocalRotation, float duration, Ease ease,
                 float startDelay) {
  return (isLocalRotation ? TurnLocalTo(obj, rotation, duration) : TurnTo(obj, rotation, duration))
      .Ease(ease)
      .Delay(startDelay);
}

Tween DoScale2D(Ref<SceneObject> obj, float scale, float duration, Ease ease, float startDelay) {
  return ScaleTo(obj, scale, duration).Ease(ease).Delay(startDelay);
}

Tween DoTransform2D(Ref<SceneObject> obj, Ref<SceneObject> transform, float duration, bool isLocalMove,
                    bool isLocalRotation, Ease ease, float startDelay) {
  // Three separate tweens get the same duration, ease and delay, so they run side by side. The
  // other object's values are read now; if it moves later, this one doesn't follow. The scale
  // comes from x alone. Only the move is returned, so what a caller adds to the result doesn't
  // touch the turn or the scaling.
  DoScale2D(obj, transform->Scale().x, duration, ease, startDelay);
  DoRotate2D(obj, isLocalRotation ? transform->LocalAngle() : transform->Angle(), isLocalRotation, duration, ease,
             startDelay);
  const Vec3 place = isLocalMove ? transform->LocalPosition() : transform->Position();
  return DoMove2D(obj, place.XY(), isLocalMove, duration, ease, startDelay);
}

}  // namespace TweenExtension

float AnimationDuration::GetDefault(Vec3 pos1, Vec3 pos2) {
  const Vec2 visible = VisibleSize() * 0.8f;
  // Crossing 80% of the shorter visible side takes one second, and depth doesn't count. In a view
  // of 16 by 9 that is 7.2 units: a way of 3.6 takes 0.5 seconds, one of 0.72 would take 0.1 and
  // is raised to 0.3, and one of 14.4 would take 2 and is cut to 1.8.
  return std::clamp(Distance(pos1.XY(), pos2.XY()) / std::min(visible.x, visible.y), 0.3f, 1.8f);
}

}  // namespace minigame
