#include "minigame/actions_utils.h"

#include <cmath>
#include <filesystem>

#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "engine/scene/camera.h"

namespace minigame::ActionsUtils {
namespace {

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

Routine RotateOverSeconds(Ref<SceneObject> objectToRotate, float z, float seconds) {
  if (!objectToRotate) co_return;
  const float start = objectToRotate->LocalAngle(), way = std::remainder(z - start, 360.0f);
  for (float elapsed = 0; elapsed < seconds;) {
    objectToRotate->SetLocalAngle(start + way * elapsed / seconds);
    elapsed += FrameSeconds();
    co_await EndOfFrame();
    if (!objectToRotate) co_return;
  }
  objectToRotate->SetLocalAngle(z);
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

PictureRef LoadPNG(const std::string& filePath) {
  const auto bytes = ReadWholeFile(filePath);
  if (!bytes) return nullptr;
  const std::string fileName = std::filesystem::path(filePath).filename();
  if (auto pixels = DecodePng(*bytes))
    return PictureFromPixels(fileName.substr(0, fileName.find('.')), std::move(*pixels));
  LogError("[ActionsUtils] This is no PNG picture: " + filePath);
  return nullptr;
}

}  // namespace minigame::ActionsUtils
