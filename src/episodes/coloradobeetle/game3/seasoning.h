// Salt, pepper, and the first bite. The child looks on.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "engine/screen/particle_sprite.h"
#include "episodes/coloradobeetle/game3/game.h"

namespace coloradobeetle::game3 {

class ColoradoBeetleGame3Mini4 : public ColoradoBeetleGame3Stage {
 public:
  void Fields(FieldList& f) override;
  void Launch(Ref<ColoradoBeetleGame3> gameController) override;

  Ref<Animator> animator;                      // knows "taste-animation", which lets the streams begin
  std::vector<Ref<ParticleSprite>> particles;  // of salt and pepper
  Ref<SceneObject> saltAndPepperParent;        // what lies on the crisps then
  ClipPtr intro;

 private:
  Task<> PlayAnimation();
};

}  // namespace coloradobeetle::game3
