#include "minigame/actions_utils.h"

#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/base/log.h"
#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"

namespace minigame::ActionsUtils {
namespace {

struct Turn {
  float degrees;
};
Turn Lerp(Turn a, Turn b, float part) { return {a.degrees + std::remainder(b.degrees - a.degrees, 360.0f) * part}; }

// Everything that changes evenly over a time.
template <class T, class Value, class Get, class Set>
Routine ChangeOver(Ref<T> target, Value end, float seconds, WaitFor wait, Get get, Set set) {
  using engine::Lerp;
  if (!target) co_return;
  const Value start = get(*target);
  float elapsed = 0;
  while (elapsed < seconds) {
    set(*target, Lerp(start, end, elapsed / seconds));
    elapsed += FrameSeconds();
    co_await FrameWait(wait, {});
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
  return ChangeOver(
      target, opacity, seconds, WaitFor::Step, [](T& t) { return t.colour.a; }, [](T& t, float a) { t.colour.a = a; });
}

// Straight towards a target that is asked for in every step, until `isThere` says so.
template <class Target, class IsThere>
Routine TravelTo(Ref<SceneObject> object, float speed, Target target, IsThere isThere) {
  while (object && !isThere(*object)) {
    const Vec3 at = object->Position(), way = target(*object) - at;
    const float step = speed * FrameSeconds(), distance = way.Length();
    object->SetPosition(distance <= step ? target(*object) : at + way * (step / distance));
    co_await EndOfFrame();
  }
}

PictureRef ReadPng(const std::string& filePath, const std::string& name) {
  std::ifstream file(filePath, std::ios::binary);
  if (!file) return nullptr;
  const std::string bytes{std::istreambuf_iterator<char>(file), {}};
  auto pixels = DecodePng(bytes);
  if (pixels) return PictureFromPixels(name, std::move(*pixels));
  LogError("[ActionsUtils] This is no PNG picture: " + filePath);
  return nullptr;
}

}  // namespace

Vec2 GetScreenSizeInWorld() { return getScreenSizeInPoints(); }
Vec3 GetScreenSizeInWorldPoint(float x, float y) { return GetScreenSizeInWorld() * Vec2{2 * x, y}; }
Vec2 GetScreenPosInWorldPoint(float x, float y) { return Camera::Main()->ToWorld(ScreenSize() * Vec2{x, y}); }
Vec2 getScreenSizeInPoints(float percentage) { return GetScreenPosInWorldPoint(percentage, percentage); }

float GetAnimationBetweenObjects(Vec3 pos1, Vec3 pos2, float speed) {
  return GetAnimationTime(pos1, pos2, GetScreenSizeInWorld().y * speed);
}
float GetAnimationBetweenObjects(Ref<SceneObject> obj1, Ref<SceneObject> obj2, float speed) {
  return GetAnimationBetweenObjects(obj1->Position(), obj2->Position(), speed);
}

Routine MoveOverSeconds(Ref<SceneObject> objectToMove, Vec3 end, float seconds) {
  return ChangeOver(
      objectToMove, end, seconds, WaitFor::EndOfFrame, [](SceneObject& o) { return o.Position(); },
      [](SceneObject& o, Vec3 place) { o.SetPosition(place); });
}

Routine MoveOverSecondsByRectTransform(Ref<SceneObject> objectToMove, Vec2 end, float seconds) {
  return ChangeOver(
      objectToMove->Get<Rectangle>(), end, seconds, WaitFor::EndOfFrame, [](Rectangle& r) { return r.AnchoredPlace(); },
      [](Rectangle& r, Vec2 place) { r.SetAnchoredPlace(place); });
}

Routine ScaleOverSeconds(Ref<SceneObject> objectToScale, Vec2 scaleTo, float seconds) {
  return ChangeOver(
      objectToScale, scaleTo, seconds, WaitFor::EndOfFrame, [](SceneObject& o) { return o.Scale(); },
      [](SceneObject& o, Vec2 scale) { o.SetScale(scale); });
}

Routine RotateOverSeconds(Ref<SceneObject> objectToRotate, float z, float seconds) {
  return ChangeOver(
      objectToRotate, Turn{z}, seconds, WaitFor::EndOfFrame, [](SceneObject& o) { return Turn{o.LocalAngle()}; },
      [](SceneObject& o, Turn turn) { o.SetLocalAngle(turn.degrees); });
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

Routine MoveOverSpeed(Ref<SceneObject> objectToMove, Vec3 end, float speed) {
  return TravelTo(
      objectToMove, speed, [end](SceneObject&) { return end; },
      [end](SceneObject& o) { return Distance(o.Position(), end) < 1e-5f; });
}

Routine MoveByXOverSpeed(Ref<SceneObject> objectToMove, float x, float speed) {
  return TravelTo(
      objectToMove, speed, [x](SceneObject& o) { return Vec3(x, o.Position().y, 0); },
      [x](SceneObject& o) { return o.Position().x == x; });
}

Routine ActionWrong(Ref<Component> component, Ref<SceneObject> obj) {
  constexpr struct {
    float angle, seconds;
  } kTurns[] = {{15, 0.1f}, {-15, 0.2f}, {15, 0.2f}, {0, 0.1f}};
  for (const auto [angle, seconds] : kTurns) {
    component->Run(RotateOverSeconds(obj, angle, seconds));
    co_await Seconds(seconds);
  }
}

std::vector<Ref<SceneObject>> ChildrenOfSceneobject(Ref<SceneObject> obj) { return obj->Children(); }

bool IsObjectInCollider(Ref<SceneObject> obj, Ref<SceneObject> colliderObject) {
  const auto collider = colliderObject->Get<Collider>();
  return collider && collider->IsWorking() && collider->Contains(obj->Position().XY());
}

void LoadScene(const std::string& nameOfScene) { World::Now().LoadScene(nameOfScene); }

PictureRef LoadPNG(const std::string& filePath) {
  const std::string fileName = std::filesystem::path(filePath).filename();
  return ReadPng(filePath, fileName.substr(0, fileName.find('.')));
}

}  // namespace minigame::ActionsUtils

namespace minigame::ActionManager {
PictureRef Actions::LoadPNG(const std::string& filePath) { return ActionsUtils::ReadPng(filePath, ""); }
}  // namespace minigame::ActionManager
