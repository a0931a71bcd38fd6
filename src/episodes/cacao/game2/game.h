// Hot chocolate: a thought bubble shows what comes next, the child taps it, and it goes into the cup.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/tap_to_answer.h"

namespace cacao::game2 {
using namespace minigame;

// Stands above the ingredients. Their pictures in the bubble, and what moves when they are put in, have the same names.
class CacaoGame2 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void Wrong(Ref<SceneObject>) override {}  // nothing happens, and nobody is sad

  Ref<Actor> brosker;  // thinks what the bubble shows
  Ref<SceneObject> bubble;
  std::vector<Ref<SceneObject>> listOnBubble;  // in the order in which they are asked for
  std::vector<Ref<SceneObject>> animatedItems;
  Ref<Sprite> hotChocolate;
  Ref<SceneObject> Smoke;  // out of the cup, in the end
  std::vector<ClipPtr> ingredientsSound, round_intros, round_tasks;
  ClipPtr intro, outro;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

 private:
  void ShowBubble(Ref<SceneObject> picture);
  void HideBubble();
  Task<> PutIn(Ref<SceneObject> item, ClipPtr sound);
  Task<> PlaySoundWithDelay(ClipPtr audioClip, float delay);
};

}  // namespace cacao::game2
