// Cocoa pods lie in the grass. Whatever is tapped jumps into the sack and falls onto the heap.
#pragma once

#include "episodes/cacao/game1/jar.h"

namespace cacao::game1 {

// Stands above the pods.
class CacaoGame1Mini1 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  bool IsRight(Ref<SceneObject>) override { return true; }
  void Right(Ref<SceneObject> bean) override;

  Ref<Sprite> bag;
  Ref<CacaoGame1Mini2> game_2;  // comes when all pods are in the sack
  ClipPtr intro, round_1_task;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

 private:
  Routine RotateCoco(Ref<SceneObject> bean);
  Task<> ActionOnTouch(Ref<SceneObject> bean);
  int numberOfBeanOnBag = 0;
};

}  // namespace cacao::game1
