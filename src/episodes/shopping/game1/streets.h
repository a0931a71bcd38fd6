// Who and what is in the streets: Pexo, the pieces of road that he has walked on, and the barriers that hop when he
// bumps into them.
#pragma once

#include "engine/physics/colliders.h"
#include "minigame/kit/walker.h"

namespace shopping::game1 {
using namespace minigame;

class ShoppingGame1NavAgent : public FingerWalker {
 public:
  void StartHappyAnimation() override;
  void LookAhead() { Turn(1); }  // to the right, where the next map lies
};

class ShoppingGame1Road : public Component {
 public:
  void Fields(FieldList& f) override { f("_simpleRoad", _simpleRoad)("_markupRoad", _markupRoad); }
  void OnTriggerEnter(Collider& other) override;

  Ref<SceneObject> _simpleRoad, _markupRoad;
};

class ShoppinGame1BarrierRig : public Component {
 public:
  void Fields(FieldList& f) override { f("_skeleton", _skeleton)("_audioClip", _audioClip)("_animation", _animation); }
  void OnTriggerEnter(Collider& other) override;

  Ref<Actor> _skeleton;
  ClipPtr _audioClip;
  std::string _animation = "action";

 private:
  Task<> Play();
  bool _isActive = false;
};

}  // namespace shopping::game1
