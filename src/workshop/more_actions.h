// What minigame/actions_utils.h had, and no game calls any more. Games take the tweens of engine/scene/tweens.h.
#pragma once

#include "engine/screen/canvas.h"
#include "minigame/actions_utils.h"

namespace minigame {

namespace ActionsUtils {

inline Vec2 ConvertV3ToV2(Vec3 position) { return position.XY(); }

// Durations in seconds. Progress is even, the first step happens at once, and all ends when the component's object is
// switched off.
Routine MoveOverSeconds(Ref<SceneObject> objectToMove, Vec3 end, float seconds);
Routine MoveOverSecondsByRectTransform(Ref<SceneObject> objectToMove, Vec2 end, float seconds);  // on a canvas
Routine ScaleOverSeconds(Ref<SceneObject> objectToScale, Vec2 scaleTo, float seconds);
Routine ChangeColorOverTime(Ref<CanvasItem> image, Colour end, float duration);
Routine ChangeColorOverTime(Ref<SceneObject> object, Colour end, float duration);  // of its sprite
Routine FadeOverTime(Ref<CanvasItem> image, float opacity, float duration);
Routine FadeOverTime(Ref<Sprite> sprite, float opacity, float duration);
Routine FadeOverTime(Ref<SceneObject> object, float opacity, float duration);  // of its sprite

bool IsObjectInCollider(Ref<SceneObject> obj, Ref<SceneObject> colliderObject);  // its middle; never in one that is off
void LoadScene(const std::string& nameOfScene);                                  // without a transition
template <class T>
std::vector<T>& ShuffleList(std::vector<T>& list) {
  Shuffle(list);
  return list;
}

}  // namespace ActionsUtils

// The same under the name that the drag-and-drop games know.
namespace CommonDragAndDropSystem {
namespace Actions = ActionsUtils;
}

// And once more, with two differences.
namespace ActionManager::Actions {
using namespace ActionsUtils;
inline Routine MoveOverSpeed(Ref<SceneObject> objectToMove, Vec3 end, float speed = 20) {
  return ActionsUtils::MoveOverSpeed(objectToMove, Vec3(end.XY(), 0), speed);  // to depth 0
}
PictureRef LoadPNG(const std::string& filePath);  // without a name
}  // namespace ActionManager::Actions

}  // namespace minigame
