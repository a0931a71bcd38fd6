#include "episodes/birthday/game3/tracing.h"

#include "engine/base/log.h"
#include "episodes/birthday/game3/game.h"

namespace birthday::game3 {

static const Registered<BezierTracing> kTracing("birthday.game3/BezierTracing");

BezierTracing::BezierTracing() {
  turns = true;
  reach = 0;
  onLift = OnLift::SlidesBack;
  lastPointsAlone = 10;
}

void BezierTracing::Fields(FieldList& f) {
  PathTracing::Fields(f);
  f("originalRotation", originalRotation)("tracingObjects", tracingObjects)("gameController", gameController);
  f("audioSource", audioSource)("get", get)("intoPlace", intoPlace);
}

void BezierTracing::OnEnabled() { gameController->StartHint(); }

void BezierTracing::Taken() {
  if (IsOver()) return;
  audioSource->PlayOnce(get);
  const Ref<SceneObject> arrow = draggableObject;
  ScaleTo(arrow, 1.05f, 0.1f).Then([arrow] { ScaleTo(arrow, 1, 0.1f); });
}

void BezierTracing::Dragged() {
  if (!IsOver()) gameController->StopHint();
}

// A finger may have moved without moving the arrow: then nobody tells that it is at the start.
void BezierTracing::Released() {
  if (movingIndex == 0 && !IsOver() && !gameController->idle.isOn) gameController->StartHint();
}

void BezierTracing::Reached(int point) {
  if (point > 0) return;
  gameController->StartHint();
  Log("Tracing Pointer at the Start");
}

void BezierTracing::Finished() {
  for (const auto& point : bezierPointersOnUI) point->Object().SetActive(false);
  Run(DelayTurnOffDraggableObject());
  PathTracing::Finished();
}

Routine BezierTracing::DelayTurnOffDraggableObject() {
  const Ref<SceneObject> arrow = draggableObject;
  co_await Seconds(0.1f);
  ScaleTo(arrow, 0.95f, 0.1f).Then([this, arrow] {
    audioSource->PlayOnce(intoPlace);
    ScaleTo(arrow, 1, 0.1f);
  });
  co_await Seconds(0.2f);
  TurnOffDraggableObject();
  co_await Seconds(0.5f);
  Object().SetActive(false);
}

void BezierTracing::TurnOffDraggableObject() {
  FadeTo(draggableObject->Get<Sprite>(), 0, 0.5f);
  for (const auto& picture : tracingObjects)
    FadeTo(picture, 0, 0.5f).Then([picture] { picture->Object().SetActive(false); });
}

}  // namespace birthday::game3
