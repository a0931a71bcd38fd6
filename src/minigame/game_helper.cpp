/*
 * Small helpers for the look of scene objects: size, drawing order, and the movements that answer
 * a tap or a mistake.
 */
#include "minigame/game_helper.h"

namespace minigame::GameHelper {

Vec2 SizeOfSpriteRenderer(Ref<SceneObject> obj) {
  const auto sprite = obj->Get<Sprite>();
  return sprite ? sprite->Size() : Vec2{};
}

void SetSortingOrder(Ref<SceneObject> obj, int order) {
  if (obj) SetOrderInLayer(obj, order, false);
}
void SetSortingLayer(Ref<SceneObject> obj, const std::string& layerName) {
  if (obj) minigame::SetSortingLayer(obj, layerName, false);
}

// Shakes by -10, +20 and -10 degrees, which add up to 0, so the object ends at the angle it had.
// This takes 0.15 + 0.3 + 0.15 = 0.6 seconds, and only then is the callback called.
void ActionWrong(Ref<SceneObject> tr, Callback<Ref<SceneObject>> actionOnComplete) {
  constexpr float kAngle = 10, kAside = 0.15f, kAcross = 0.3f;
  const auto turn = [tr](float by, float seconds) { return TurnBy(tr, by, seconds).Ease(Ease::Linear); };
  turn(-kAngle, kAside).Then([=] {
    turn(2 * kAngle, kAcross).Then([=] { turn(-kAngle, kAside).Then([=] { actionOnComplete(tr); }); });
  });
}

void OnObjectTap(Ref<SceneObject> touchTransform, float scale, float rotation) {
  constexpr float kSwell = 0.05f, kSeconds = 0.1f;
  // Tweens of an earlier tap would pull against the new ones. The target sizes are absolute, so
  // quick taps don't add up: 1 goes to 1.05 and back to 1.
  KillTweens(touchTransform);
  TurnTo(touchTransform, rotation, kSeconds);
  ScaleTo(touchTransform, scale + kSwell, kSeconds).Then([=] { ScaleTo(touchTransform, scale, kSeconds); });
}

}  // namespace minigame::GameHelper
