// Small helpers on objects, sprites, figures and lists, for the touch feedback and the bookkeeping of the games:
//
//   void BeadGame::OnPointerDown(Pointer& finger) { grip = GetTouchDeltaPosition(bead, finger.place); DoReflection(bead); }
//   void BeadGame::OnDrag(Pointer& finger) { MoveToPosition(bead, finger.place, grip); }
//
// Screen places are pixels, as fingers tell them; all other places are world units. "recursively" means: the object
// itself and all that is active below it.
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/sprite.h"
#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/scene/tweens.h"
#include "engine/scene/world.h"
#include "engine/screen/canvas_items.h"
#include "engine/screen/figure_actor.h"

namespace minigame {
using namespace engine;

using SceneObjects = std::vector<Ref<SceneObject>>;

inline namespace TransformExtension {

void SetColliderEnabled(Ref<SceneObject> item, bool enabled);  // can fingers take it? Without a collider: no effect
void SetItemsColliderEnabled(const SceneObjects& list, bool enabled);

Vec3 ConvertScreenToWorld(Vec2 screenPosition);
// How far the object is from the finger. Taken at the press and kept, it leaves the finger where it took hold.
Vec2 GetTouchDeltaPosition(Ref<SceneObject> touchedTransform, Vec2 touchedPosition);
void MoveToPosition(Ref<SceneObject> touchedTransform, Vec2 touchedPosition, Vec2 deltaPosition);  // at depth 0

// The shake of a wrong answer, around the angle that the object has (see wobble.h). Lasts four times `duration`.
Task<> DoShake(Ref<SceneObject> transform, Callback<Ref<SceneObject>> actionOnComplete = {}, int rotation = 10,
               float duration = 0.15f);
// A tapped thing swells and stands upright, and goes back to its size. Over when it is largest.
Task<> DoReflection(Ref<SceneObject> touchTransform, float originalScale = 1, float addScale = 0.05f,
                    float rotation = 0, float duration = 0.1f);

}  // namespace TransformExtension

inline namespace SceneObjectExtension {

template <class T, class Change>
void ForEach(Ref<SceneObject> obj, bool recursively, Change change) {
  if (const auto own = obj->Get<T>()) change(*own);
  if (!recursively) return;
  for (const auto& one : obj->GetBelow<T>()) change(*one);
}

void SetOpacity(Ref<SceneObject> obj, float opacity, bool recursively);
void SetSpriteRendererOpacity(Ref<SceneObject> obj, float opacity, bool recursively);

void SetSortingLayer(Ref<SceneObject> obj, const std::string& layerName, bool recursively = false);  // if there is one
void SetOrderInLayer(Ref<SceneObject> obj, int zOrder, bool recursively);

}  // namespace SceneObjectExtension

inline namespace SkeletonAnimationExtension {

float SkeletalAnimationDuration(Ref<Actor> skeletonAnimation, const std::string& animationName);  // seconds
float SkeletalAnimationsTime(Ref<Actor> skeletonAnimation, const std::vector<std::string>& animationNames);
// One after the other; the last one loops if told so.
void AnimateRig(Ref<Actor> skeletonAnimation, const std::vector<std::string>& animationSequence, int trackId,
                bool loop);
void SetSortingOrder(Ref<Actor> item, int order);

}  // namespace SkeletonAnimationExtension

}  // namespace minigame
