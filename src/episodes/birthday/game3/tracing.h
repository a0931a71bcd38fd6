// A shape that is drawn with an arrow. The arrow looks ahead, and slides back when the finger lets go of it too early.
#pragma once

#include "engine/scene/audio.h"
#include "minigame/kit/path_tracing.h"

namespace birthday::game3 {
using namespace minigame;

class ZumelBdayGame3;

class BezierTracing : public PathTracing {
 public:
  BezierTracing();
  void Fields(FieldList& f) override;
  void OnEnabled() override;

  void SetOriginalRotation() { draggableObject->SetAngle(originalRotation); }

  void Taken() override;
  void Dragged() override;
  void Released() override;
  void Reached(int point) override;
  void Finished() override;

  float originalRotation = 0;               // of the arrow
  std::vector<Ref<Sprite>> tracingObjects;  // fade away with it
  Ref<ZumelBdayGame3> gameController;
  Ref<AudioSource> audioSource;
  ClipPtr get, intoPlace;

 private:
  Routine DelayTurnOffDraggableObject();
  void TurnOffDraggableObject();
};

}  // namespace birthday::game3
