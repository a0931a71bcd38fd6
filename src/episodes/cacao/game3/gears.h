// Rubbish sticks between the gears. When the child has tapped all of it away, they turn again.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/screen/animator.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/tap_to_answer.h"

namespace cacao::game3 {
using namespace minigame;

class CacaoGame3Mini1;

class CacaoGame3Mini2 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { isOpen = true; }
  Task<> Introduction() override;
  Task<> ShowCurrentStage();  // the view moves here

  bool IsRight(Ref<SceneObject>) override { return true; }
  void Right(Ref<SceneObject> trash) override;

  Ref<Sprite> imageForTransition;
  Ref<Animator> gearAnimator;
  Ref<CacaoGame3Mini1> episodeCacaoGame3Mini1;
  ClipPtr round_1_task, round_1_outro, gearsSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

 private:
  Task<> ActionOnTapTrash(Ref<SceneObject> trash);
};

}  // namespace cacao::game3
