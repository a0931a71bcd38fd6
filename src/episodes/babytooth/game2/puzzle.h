// A tooth in five parts. They fly to the sides, the child puts them together again, and the tooth laughs.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"

namespace babytooth::game2 {
using namespace minigame;

class BabyToothPuzzle : public DragToPlace<CommonGameClass> {
 public:
  BabyToothPuzzle();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

 private:
  Task<> EndAnimation();

  Ref<Actor> faceRig;
  Ref<Sprite> wholeTooth;  // white, over all the parts
  Ref<Actor> hippo;        // comes to see it
  ClipPtr round_2_task, round_2_outro;
};

}  // namespace babytooth::game2
