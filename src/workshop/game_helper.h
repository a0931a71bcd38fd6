// The helpers of extensions.h as the older games call them, and a few of their own.
//
// Instead of these the games use minigame/extensions.h.
#pragma once

#include "workshop/more_extensions.h"

namespace workshop::GameHelper {

using namespace engine;
using engine::Shuffle;
using minigame::AnimateRig;
using minigame::ConvertScreenToWorld;
using minigame::GetAllChildren;
using minigame::GetTouchDeltaPosition;
using minigame::MoveToPosition;
using minigame::SetAttachmentToSlot;
using minigame::SetColliderEnabled;
using minigame::SetItemsColliderEnabled;
using minigame::SetSortingOrder;
using minigame::SkeletalAnimationDuration;
using minigame::SkeletalAnimationsTime;

Vec2 SizeOfSpriteRenderer(Ref<SceneObject> obj);  // as it would be unscaled; zero without a sprite
inline Vec2 DoubleSizeOfSpriteRenderer(Ref<SceneObject> tr) { return SizeOfSpriteRenderer(tr) * 2; }
void SetSortingOrder(Ref<SceneObject> obj, int order);  // of the object alone, whatever it shows
void SetSortingLayer(Ref<SceneObject> obj, const std::string& layerName);

// The same as DoShake and DoReflection, but nobody waits: whoever takes the object and ends its tweens ends these, too,
// and no callback comes.
void ActionWrong(Ref<SceneObject> tr, Callback<Ref<SceneObject>> actionOnComplete = {});
void OnObjectTap(Ref<SceneObject> touchTransform, float scale = 1, float rotation = 0);

inline bool IsObjectInstalled(Ref<SceneObject> obj, const std::string& tag = "installed") { return obj->tag == tag; }
inline void InstallObject(Ref<SceneObject> obj, const std::string& tag = "installed") { obj->tag = tag; }

}  // namespace workshop::GameHelper
