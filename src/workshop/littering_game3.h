// A single road that a finger follows by itself: the pointer jumps from vertex to vertex of the road as the finger comes
// near them. Whoever lifts the finger on the way begins anew. A scene that holds one calls Introduction.
//
// Instead of this the games use minigame/kit/path_tracing.h.
#pragma once

#include <vector>

#include "engine/scene/paths.h"
#include "engine/scene/tasks.h"
#include "engine/screen/input.h"

namespace workshop {

class LitteringGame3 : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnPointerDown(engine::Pointer& finger) override;
  void OnDrag(engine::Pointer& finger) override;
  void OnPointerUp(engine::Pointer& finger) override;

  engine::Routine Introduction(engine::Callback<> onGameCompleted);
  void Begin() { Run(Introduction({})); }  // where a scene wants it and nobody waits for its end
  void SetTouchEnabled(bool enabled);
  void AnimatePointer();

  std::vector<engine::PathAnchor> road;  // in the units of this object
  engine::Ref<engine::SceneObject> pointer;

 private:
  void InitialSetupNextPoses();
  engine::Task<> ActionOnTarget();
  void FadeAll(float alpha);

  std::vector<engine::Vec2> bezierPositions, nextSetOfPoses;  // all, and those that the finger may reach next
  std::size_t nextPosId = 1;                                  // of the first one of these
  engine::Ref<engine::SceneObject> marker_;                   // the pointer, also while nobody holds it
  engine::Callback<> onCompleteGame;
  bool isGameEnded = false;
};

}  // namespace workshop
