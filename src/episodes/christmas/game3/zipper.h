// One half of the zipper that closes a present. A finger pulls the slider along it, and behind the slider it stands open.
//
//   co_await tracing->InitializeTracing();        // dots show the way, the slider appears and can be taken
//   tracing->onCompleteEvent.Add(...);            // open to its end, and the slider is gone
#pragma once

#include "episodes/christmas/game3/settings.h"
#include "minigame/hint_timers.h"
#include "minigame/kit/path_tracing.h"

namespace christmas::game3 {
using namespace minigame;

class LevelManager;

class BezierTracing : public PathTracing {
 public:
  void Fields(FieldList& f) override;

  Task<> InitializeTracing();
  Vec3 GetLastPathPosition() const { return InWorld().Vertex(InWorld().Count() - 1); }
  void SetDraggableStatus(bool canBeTaken) { _draggableCollider->SetOn(canBeTaken); }

  Ref<Collider> _draggableCollider;
  int _pulsingDelay = 300;                            // milliseconds
  std::vector<Ref<ParticleSprite>> _particleSystems;  // fly while the slider moves
  std::vector<Ref<Sprite>> _tracingSprites;           // show the way, together with the dots
  Ref<SceneObject> _mask;                             // all that lets the open zipper be seen
  Ref<LevelManager> _levelManager;
  Ref<HintManager> _hiterManager;
  bool HasSortingGroup = false;

  void OnCreated() override {}  // the dots come when it begins
  void OnUpdate() override;
  void Taken() override;
  void Dragged() override;
  void Released() override;
  void Reached(int) override { AutoComplete(); }
  void Finished() override;

 private:
  Task<> ShowBezierPath();
  Task<> HideBezierPath();
  std::vector<Tween> FadeBezierPath(float alpha);
  Task<> AutoComplete();
  Task<> SetMovingOff(CancelToken token);
  Task<> PulseObject();
  void StopPulsing();

  Once _isEnding;
  bool _isMoving = false;
  CancelSource _cancellationTokenSource;  // of the wait in which it may stop moving
};

}  // namespace christmas::game3
