// Vegetables come out of a box, one after the other, and go to their crates. In the end a carrot has a surprise.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"

namespace emotions::game2 {
using namespace minigame;

class EmotionGame2 : public DragToPlace<CommonGameClass> {
 public:
  EmotionGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Task<> Settle(Piece item, Slot slot) override;
  void ShowHint() override;

  Ref<SceneObject> _itemCarrot, _backgroundBlackout;
  Ref<Sprite> _tomatoBox;
  Ref<Actor> _skeletonCarrot;
  std::string action = "laugh";  // what it does
  float _pauseBtwAppearObjects = 0.8f;
  Ref<SceneObject> _position, _startBoxPosition;  // where vegetables are shown, and where they come from
  ClipPtr _intro, _task, _compliment;
  ClipPtr appearSoundEffect, finalSoundEffect_1;

 private:
  Task<> NextRound();
  Task<> LastRound();
  Task<> FinalObjectAnimation();
  Tween ComeOut(Ref<SceneObject> item);
  std::vector<Piece> _itemsList;  // still in the box, or in front of it
};

}  // namespace emotions::game2
