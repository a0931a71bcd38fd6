/*
 * Changes places, scales, colours and opacities evenly over time, tests whether an object lies in
 * a collider, loads scenes and reads PNG files. The timed functions only choose a target, an end
 * value and a getter and setter; ChangeOver, one shared coroutine, does the stepping for them.
 * Moves and scales wait for the end of the frame between steps, tints and fades for WaitFor::Step.
 */
#include "workshop/more_actions.h"

#include "engine/machine/files.h"
#include "engine/physics/colliders.h"

namespace minigame::ActionsUtils {
namespace {

// Everything that changes evenly over a time.
template <class T, class Value, class Get, class Set>
Routine ChangeOver(Ref<T> target, Value end, float seconds, WaitFor wait, Get get, Set set) {
  using engine::Lerp;
  if (!target) co_return;
  // Read once, before the first step. The value then runs straight from here to the end, and
  // whatever else changes it meanwhile is overwritten at the next step.
  const Value start = get(*target);
  float elapsed = 0;
  // With 2 seconds and frames of 0.5 the target gets 0, 0.25, 0.5 and 0.75 of the way, and the
  // line after the loop sets the exact end. Zero or negative seconds skip the loop, so nothing is
  // divided by zero and the end is set at once.
  while (elapsed < seconds) {
    set(*target, Lerp(start, end, elapsed / seconds));
    elapsed += FrameSeconds();
    co_await FrameWait(wait, {});
    // The target may have gone during the wait, so it is tested again before the next write.
    if (!target) co_return;
  }
  set(*target, end);
}

template <class T>
Routine TintOver(Ref<T> target, Colour end, float seconds) {
  return ChangeOver(
      target, end, seconds, WaitFor::Step, [](T& t) { return t.colour; }, [](T& t, Colour c) { t.colour = c; });
}
template <class T>
Routine FadeOver(Ref<T> target, float opacity, float seconds) {
  // Touches the alpha alone, so the other channels stay free to change during a fade. TintOver
  // writes the whole colour, alpha included.
  return ChangeOver(
      target, opacity, seconds, WaitFor::Step, [](T& t) { return t.colour.a; }, [](T& t, float a) { t.colour.a = a; });
}

}  // namespace

Routine MoveOverSeconds(Ref<SceneObject> objectToMove, Vec3 end, float seconds) {
  return ChangeOver(
      objectToMove, end, seconds, WaitFor::EndOfFrame, [](SceneObject& o) { return o.Position(); },
      [](SceneObject& o, Vec3 place) { o.SetPosition(place); });
}

Routine MoveOverSecondsByRectTransform(Ref<SceneObject> objectToMove, Vec2 end, float seconds) {
  // The rectangle is looked up before the coroutine starts. Without one the reference is empty and
  // ChangeOver ends at its first test.
  return ChangeOver(
      objectToMove->Get<Rectangle>(), end, seconds, WaitFor::EndOfFrame, [](Rectangle& r) { return r.AnchoredPlace(); },
      [](Rectangle& r, Vec2 place) { r.SetAnchoredPlace(place); });
}

Routine ScaleOverSeconds(Ref<SceneObject> objectToScale, Vec2 scaleTo, float seconds) {
  return ChangeOver(
      objectToScale, scaleTo, seconds, WaitFor::EndOfFrame, [](SceneObject& o) { return o.Scale(); },
      [](SceneObject& o, Vec2 scale) { o.SetScale(scale); });
}

Routine ChangeColorOverTime(Ref<CanvasItem> image, Colour end, float duration) {
  return TintOver(image, end, duration);
}
Routine ChangeColorOverTime(Ref<SceneObject> object, Colour end, float duration) {
  return TintOver(object->Get<Sprite>(), end, duration);
}
Routine FadeOverTime(Ref<CanvasItem> image, float opacity, float duration) {
  return FadeOver(image, opacity, duration);
}
Routine FadeOverTime(Ref<Sprite> sprite, float opacity, float duration) { return FadeOver(sprite, opacity, duration); }
Routine FadeOverTime(Ref<SceneObject> object, float opacity, float duration) {
  return FadeOver(object->Get<Sprite>(), opacity, duration);
}

bool IsObjectInCollider(Ref<SceneObject> obj, Ref<SceneObject> colliderObject) {
  const auto collider = colliderObject->Get<Collider>();
  return collider && collider->IsWorking() && collider->Contains(obj->Position().XY());
}

void LoadScene(const std::string& nameOfScene) { World::Now().LoadScene(nameOfScene); }

}  // namespace minigame::ActionsUtils

namespace minigame::ActionManager {
PictureRef Actions::LoadPNG(const std::string& filePath) {
  const auto bytes = ReadWholeFile(filePath);
  auto pixels = bytes ? DecodePng(*bytes) : std::nullopt;
  // A file that can't be read and bytes that can't be decoded both end as null, so callers need
  // one test only.
  return pixels ? PictureFromPixels("", std::move(*pixels)) : nullptr;
}
}  // namespace minigame::ActionManager
