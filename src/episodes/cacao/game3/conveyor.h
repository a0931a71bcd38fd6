// In the chocolate factory the conveyor breaks down. When its gears are free again, it makes a bar of chocolate.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "engine/screen/figure_actor.h"
#include "episodes/cacao/game3/gears.h"

namespace cacao::game3 {

class CacaoGame3Mini1 : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;
  Task<> ShowCurrentStage();  // the gears turn again

  Ref<Sprite> highlight;  // of the control box
  Ref<Animator> effectOnController, smokeOnController, conveyerAnimator;
  Ref<Actor> brosker;
  Ref<Sprite> bar;                 // of chocolate, when it is made
  Ref<Sprite> imageForTransition;  // covers the whole factory
  Ref<CacaoGame3Mini2> game_1;
  ClipPtr intro, round_1_intro, coco_step_1, coco_step_2, coco_step_3, outro;
  ClipPtr trackDownSound, conveyerMovingSound, butterSound, cacaoSound, sugarSound;

 private:
  void ShowEffects(bool canShow);
  Task<> SetupConveyer();
  Task<> Stage(std::string state, ClipPtr line, ClipPtr sound);
  Task<> GiveBar();
  Task<> PlaySoundsInSequence(std::vector<ClipPtr> listOfAudios);
  Tween pulse_;
};

}  // namespace cacao::game3
