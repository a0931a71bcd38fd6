// The little dino hides under the leaves. Every leaf that is tapped flies away.
#pragma once

#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/tap_to_answer.h"

namespace dino_chick::game2 {
using namespace minigame;

class DinoChickGame2 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { isOpen = true; }
  Task<> Introduction() override;

  bool IsRight(Ref<SceneObject>) override { return true; }
  void Right(Ref<SceneObject> leaf) override;
  void Touched() override { HintController::HideHint(); }

  std::vector<ClipPtr> leafTapSounds;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  ClipPtr intro, task, outro;

 private:
  void StartHint();
  Task<> OnGameEnded();
};

}  // namespace dino_chick::game2
