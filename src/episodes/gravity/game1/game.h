// A coin falls: down the road (road.h), through the pipes under the ground (pipes.h), and into the rocket that waits for
// it at the very bottom. The camera falls with it.
#pragma once

#include "engine/physics/colliders.h"
#include "engine/screen/animator.h"
#include "episodes/gravity/game1/pipes.h"
#include "episodes/gravity/game1/road.h"
#include "minigame/common_game_class.h"

namespace gravity::game1 {

class GravityGame1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { EnableTouch(true); }
  Task<> Introduction() override;

 private:
  Task<> GoTo(Ref<SceneObject> screen);
  Task<> FinalGameAnimation();
  void EnableTouch(bool enabled) { _physics2DRaycaster->SetOn(enabled); }

  Ref<PhysicsRaycaster> _physics2DRaycaster;
  Ref<GravityGame1Mini1> gravityGame1;
  Ref<GravityGame1Mini2> gravityGame2;
  Ref<SceneObject> bg_2, bg_3;  // below the first screen
  Ref<Animator> rig;            // what the coin sets going
  ClipPtr FinalAC, fliesSoundEffect;
};

}  // namespace gravity::game1
