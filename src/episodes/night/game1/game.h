// Zumel has lost the key to his house. A ball of light goes with him through the wood at night, along three winding
// roads. Between two of them stands a round gate that turns and lets him through.
#pragma once

#include "engine/scene/path_shape.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/walker.h"

namespace night::game1 {
using namespace minigame;

class ZumelGame1MoveNavigation : public FingerWalker {};

// The finger may be anywhere: the controller stands on an object that takes it all over the wood.
class ZumelGame1Controller : public WalkingGame {
 public:
  ZumelGame1Controller() { hint.anyFinger = true; }  // who lets his finger rest is leading him
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer&) override;

  bool isOpen = false;                  // the child may lead him
  std::vector<Ref<SceneObject>> paths;  // each has a child "finish" at its end; only the one of now is active

 private:
  Task<> LeaveHouse();
  Task<> WalkTo(Ref<SceneObject> finish);
  Task<> OpenPath(int lvl);
  Task<> TapRound(Ref<SceneObject> round);
  Task<> FindKey();
  void ShowHint();

  Ref<SceneObject> _camera, _ball, _key;
  std::vector<Ref<SceneObject>> rounds;  // the gates; their first child is the door
  Ref<ZumelGame1MoveNavigation> _agent;
  Ref<WalkGround> _navigation;
  Ref<ParticleSprite> _particlesFinish;
  std::vector<ClipPtr> _voice;  // in the order of Line
  ClipPtr _openSounds, _shortSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  IdleHint hint{12};
  int _lvl = 0;
};

}  // namespace night::game1
