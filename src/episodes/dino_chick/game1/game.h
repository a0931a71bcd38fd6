// The little dino has run away. Whoever finds all its footprints, among those of others, finds it too.
#pragma once

#include "minigame/common_game_class.h"
#include "minigame/kit/tap_to_answer.h"

namespace dino_chick::game1 {
using namespace minigame;

// One for each stretch of the way. Only the first one is switched on; each hands over to the next.
class DinoChickGame1 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  bool IsRight(Ref<SceneObject> print) override { return static_cast<bool>(print->Child("light")); }
  void Right(Ref<SceneObject> print) override;
  void Wrong(Ref<SceneObject> print) override;
  void Touched() override {}  // a print that shines already is none of anybody's business

  std::vector<ClipPtr> printSounds;
  ClipPtr wrongAudioClip, intro, task, outro;
  Ref<SceneObject> nextSceneObject;  // none: the game ends

 private:
  void ChooseHint();
  Task<> OnGameEnded();
  std::vector<Ref<SceneObject>> dark_;  // the right ones that are not found yet
};

}  // namespace dino_chick::game1
