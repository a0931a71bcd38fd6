// The measures of the screen in world units, and small timed changes that a component runs over some frames:
//
//   const float reach = ActionsUtils::GetScreenSizeInWorld().y * 0.3f;
//   Run(ActionsUtils::MoveOverSpeed(boat, harbour));
//   co_await ActionsUtils::MoveOverSpeed(boat, harbour);                   // inside another routine
//
// Tweens (engine/scene/tweens.h) do the same with an ease and without a component. What is different here: progress is even,
// the first step happens at once, and all ends when the component's object is switched off.
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/pictures.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"
#include "engine/screen/animator.h"
#include "engine/screen/canvas.h"

namespace minigame {
using namespace engine;

namespace ActionsUtils {

// ---- the screen. Games state their distances as parts of these, so the odd ones keep their oddness.

Vec2 GetScreenSizeInWorld();  // its upper right corner: HALF of what is seen, when the camera is at the origin
Vec3 GetScreenSizeInWorldPoint(float x, float y);  // x is a part of the whole width, y one of half the height
Vec2 GetScreenPosInWorldPoint(float x, float y);   // from the lower left corner (0, 0) to the upper right one (1, 1)
Vec2 getScreenSizeInPoints(float percentage = 1);  // the same with one part for both

// How long a move takes, in seconds. The first form's speed counts half screen heights a second, the second's units.
float GetAnimationBetweenObjects(Vec3 pos1, Vec3 pos2, float speed = 2);
float GetAnimationBetweenObjects(Ref<SceneObject> obj1, Ref<SceneObject> obj2, float speed = 2);
inline float GetAnimationTime(Vec3 from, Vec3 to, float speed) { return Distance(from.XY(), to.XY()) / speed; }

// ---- timed changes. Durations in seconds, speeds in world units a second.

Routine RotateOverSeconds(Ref<SceneObject> objectToRotate, float z, float seconds);  // its own angle, the short way
Routine MoveOverSpeed(Ref<SceneObject> objectToMove, Vec3 end, float speed = 20);
Routine MoveByXOverSpeed(Ref<SceneObject> objectToMove, float x, float speed = 20);  // draws its depth to 0 on the way

// The wobble of a wrong answer, 0.6 seconds. The object ends upright. The component runs each of its turns.
Routine ActionWrong(Ref<Component> component, Ref<SceneObject> obj);

// ---- others

// The length of a keyframe animation, by the name of its clip. 0 when there is none.
inline float AnimationTime(Ref<Animator> animator, const std::string& animationName) {
  return animator ? animator->ClipSeconds(animationName) : 0;
}
std::vector<Ref<SceneObject>> ChildrenOfSceneobject(Ref<SceneObject> obj);
inline std::vector<Ref<SceneObject>> GetChildrenOfSceneobject(Ref<SceneObject> obj) {
  return ChildrenOfSceneobject(obj);
}
PictureRef LoadPNG(const std::string& filePath);  // a file on the device; none when there is none. Named like it

}  // namespace ActionsUtils

}  // namespace minigame
