// What minigame/extensions.h had, and no game calls any more. Games take the object, its sprite or a tween directly.
#pragma once

#include "minigame/extensions.h"

namespace minigame {

inline namespace TransformExtension {
inline SceneObjects GetAllChildren(Ref<SceneObject> tr) { return tr->Children(); }
}  // namespace TransformExtension

inline namespace SceneObjectExtension {

// Figures in the world keep their colours. SetOpacity does reach them.
void SetColor(Ref<SceneObject> obj, Colour color, bool recursively);
void SetImageColor(Ref<SceneObject> obj, Colour color, bool recursively);
void SetSpriteRendererColor(Ref<SceneObject> obj, Colour color, bool recursively);
void SetSkeletonGraphicColor(Ref<SceneObject> obj, Colour color, bool recursively);  // figures on canvases

void SetImageOpacity(Ref<SceneObject> obj, float opacity, bool recursively);
void SetSkeletonGraphicOpacity(Ref<SceneObject> obj, float opacity, bool recursively);
void SetSkeletonAnimationOpacity(Ref<SceneObject> obj, float opacity, bool recursively);  // figures in the world

bool IsSortingLayerValid(const std::string& layerName);
void SetSortingLayerAndOrderInLayer(Ref<SceneObject> obj, const std::string& layerName, int zOrder, bool recursively);

inline float GetScaleX2D(Ref<SceneObject> obj) { return obj->Scale().x; }
inline float GetScaleY2D(Ref<SceneObject> obj) { return obj->Scale().y; }
inline void SetScaleX2D(Ref<SceneObject> obj, float scale) { obj->SetScale({scale, obj->Scale().y}); }
inline void SetScaleY2D(Ref<SceneObject> obj, float scale) { obj->SetScale({obj->Scale().x, scale}); }
inline void SetScale2D(Ref<SceneObject> obj, float scaleX, float scaleY) { obj->SetScale({scaleX, scaleY}); }
inline void SetScale2D(Ref<SceneObject> obj, float scale) { obj->SetScale(scale); }
inline float GetRotation2D(Ref<SceneObject> obj) { return obj->Angle(); }
inline void SetRotation2D(Ref<SceneObject> obj, float rotation) { obj->SetAngle(rotation); }

// Of the object's rectangle on a canvas; zero, or without effect, when it has none.
Vec2 GetSize2D(Ref<SceneObject> obj);
inline float GetWidth2D(Ref<SceneObject> obj) { return GetSize2D(obj).x; }
inline float GetHeight2D(Ref<SceneObject> obj) { return GetSize2D(obj).y; }
void SetSize2D(Ref<SceneObject> obj, float width, float height);
inline void SetWidth2D(Ref<SceneObject> obj, float width) { SetSize2D(obj, width, GetHeight2D(obj)); }
inline void SetHeight2D(Ref<SceneObject> obj, float height) { SetSize2D(obj, GetWidth2D(obj), height); }

inline Ref<Sprite> GetSpriteRenderer(Ref<SceneObject> obj) { return obj->Get<Sprite>(); }

// Places measured from the lower left corner of what is seen. The flat ones keep the object's depth.
void SetToWorldPosition(Ref<SceneObject> obj, Vec3 position);
void SetToWorldPosition(Ref<SceneObject> obj, Vec2 position);
inline void SetToWorldPosition(Ref<SceneObject> obj, float x, float y) { SetToWorldPosition(obj, Vec2{x, y}); }

}  // namespace SceneObjectExtension

inline namespace SpriteRendererExtension {

void LoadAsyncAssets(Ref<Sprite> spriteRenderer, const std::string& name);  // a picture by its content path, at once
// As it stands in the world.
inline Vec2 GetSize(Ref<Sprite> spriteRenderer) { return spriteRenderer->Bounds().Size(); }
inline float GetWidth(Ref<Sprite> spriteRenderer) { return GetSize(spriteRenderer).x; }
inline float GetHeight(Ref<Sprite> spriteRenderer) { return GetSize(spriteRenderer).y; }

}  // namespace SpriteRendererExtension

inline namespace SkeletonAnimationExtension {
// An empty name clears the slot.
void SetAttachmentToSlot(Ref<Actor> skeletonAnimation, const std::string& slotName, const std::string& attachmentName);
}  // namespace SkeletonAnimationExtension

inline namespace TweenExtension {

inline void DoKill(Ref<SceneObject> obj) { KillTweens(obj); }
// To depth 0.
Tween DoMove2D(Ref<SceneObject> obj, Vec2 position, bool isLocalPosition, float duration, Ease ease,
               float startDelay = 0);
Tween DoRotate2D(Ref<SceneObject> obj, float rotation, bool isLocalRotation, float duration, Ease ease,
                 float startDelay = 0);
Tween DoScale2D(Ref<SceneObject> obj, float scale, float duration, Ease ease, float startDelay = 0);
// Takes the place, the angle and the scale of another object. Answers the move.
Tween DoTransform2D(Ref<SceneObject> obj, Ref<SceneObject> transform, float duration, bool isLocalMove,
                    bool isLocalRotation, Ease ease, float startDelay = 0);

}  // namespace TweenExtension

namespace AnimationDuration {
// Seconds for a move between two places: longer ways take longer, within limits.
float GetDefault(Vec3 pos1, Vec3 pos2);
inline float GetDefault(Ref<SceneObject> item1, Ref<SceneObject> item2) {
  return GetDefault(item1->Position(), item2->Position());
}
}  // namespace AnimationDuration

namespace AudioClipExtension {
inline ClipPtr LoadAsyncAssets(ClipPtr& clip, const std::string& name) { return clip = LoadClip(name); }
}  // namespace AudioClipExtension

namespace ListExtension {
using engine::Shuffle;
template <class T>
std::vector<T> Copy(const std::vector<T>& list) {
  return list;
}
}  // namespace ListExtension

}  // namespace minigame

namespace toolkit {

namespace Extensions {
inline engine::Colour WithA(engine::Colour color, float alpha) { return color.WithAlpha(alpha); }
}  // namespace Extensions

namespace ListExtension = minigame::ListExtension;

}  // namespace toolkit
