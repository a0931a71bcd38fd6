// Walks straight to a point; solid things stop him, and he slides along them. Needs a falling Body without gravity:
//
//   {"name": "hero", "Body": {"kind": "Falling", "gravityScale": 0, "turns": false}, "BoxCollider": {"size": [1, 1]},
//    "autumn.game3/AutumnGame3Hero": {"rig": "pexo", "step1": "sounds/step-1", "step2": "sounds/step-2"}}
//
//   hero->StartMove({3, 1});
#pragma once

#include "engine/physics/colliders.h"
#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/screen/figure_actor.h"

namespace autumn::game3 {
using namespace engine;

class AutumnGame3Hero : public Component {
 public:
  void Fields(FieldList& f) override { f("_speed", _speed)("rig", rig)("step1", step1)("step2", step2); }
  void OnStart() override;

  void StartMove(Vec2 nextPoint);
  void StopMove();
  void RigRunAnimation() { Show("run"); }
  void RigIdleAnimation() { Show("idle"); }

  Ref<Actor> rig;
  ClipPtr step1, step2;
  float _speed = 2;  // units a second
  bool isMoved = false;

 private:
  Routine Walk();
  Vec2 WayLeft() const;  // nothing in a direction in which he is near enough
  void Show(const std::string& move);
  void Step(const FigurePlay& play, const FigureEvent& event);
  Vec2 nextPoint_;
};

}  // namespace autumn::game3
