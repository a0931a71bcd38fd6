// A big cocoa pod is cracked open, and its beans jump into a jar.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/tap_to_answer.h"

namespace cacao::game1 {
using namespace minigame;

class CacaoGame1Mini2 : public TapToAnswer<CommonGameClass> {
 public:
  void Fields(FieldList& f) override;
  void OnStart() override { StartGame(); }  // the game has begun already
  void StartGame() override;
  Task<> Introduction() override { co_return; }
  Task<> ShowBigBean();

  bool IsRight(Ref<SceneObject>) override { return true; }
  void Right(Ref<SceneObject> thing) override;

  Ref<SceneObject> bigBean;   // its children are the cracks
  Ref<SceneObject> halfBean;  // the open pod, with its "beans"
  Ref<SceneObject> slot;      // the jar: "back", "front" and "cover"
  Ref<Sprite> bgLayer;        // lies over the background
  Ref<Actor> brosker;         // comes when the jar is full
  ClipPtr round_2_task1, round_2_outro3, round_3_task, round_3_outro, beatSound, coverCloseSound;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();

 private:
  Task<> OnBigBeanTapAction();
  Task<> ShowHalvedBean();
  Task<> ActionOnSmallBeanTarget(Ref<SceneObject> bean);
  Task<> CloseJar();

  std::vector<Ref<SceneObject>> smallBeans;
  int brokenCount = 0, numOfBeansInBottle = 0;
};

}  // namespace cacao::game1
