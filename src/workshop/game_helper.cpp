/*
 * Reads a sprite's size, sets its drawing order and answers taps with short movements. The two tap
 * helpers return at once, while their tweens run on.
 */
#include "workshop/game_helper.h"

#include "minigame/wobble.h"

namespace workshop::GameHelper {

Vec2 SizeOfSpriteRenderer(Ref<SceneObject> obj) {
  const auto sprite = obj->Get<Sprite>();
  return sprite ? sprite->Size() : Vec2{};
}

void SetSortingOrder(Ref<SceneObject> obj, int order) {
  if (obj) minigame::SetOrderInLayer(obj, order, false);
}
void SetSortingLayer(Ref<SceneObject> obj, const std::string& layerName) {
  if (obj) minigame::SetSortingLayer(obj, layerName, false);
}

void ActionWrong(Ref<SceneObject> tr, Callback<Ref<SceneObject>> actionOnComplete) {
  minigame::WobbleUntilTaken(tr, {.addsUp = true}, [=] { actionOnComplete(tr); });
}

void OnObjectTap(Ref<SceneObject> touchTransform, float scale, float rotation) {
  constexpr float kSwell = 0.05f, kSeconds = 0.1f;
  // Ends the tweens of an earlier tap, which would otherwise pull at the same scale and rotation.
  KillTweens(touchTransform);
  TurnTo(touchTransform, rotation, kSeconds);
  // The scale is absolute: with scale 1 the object swells to 1.05 and is back at 1 after 0.2
  // seconds.
  ScaleTo(touchTransform, scale + kSwell, kSeconds).Then([=] { ScaleTo(touchTransform, scale, kSeconds); });
}

}  // namespace workshop::GameHelper
