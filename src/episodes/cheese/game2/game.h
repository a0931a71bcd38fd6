// Milk for the dairy: a truck comes, and each bottle has its own place on it.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "minigame/kit/drag_to_place.h"

namespace cheese::game2 {
using namespace minigame;

// The pieces are the "items" below it, the slots their places on the truck.
class CheeseGame2 : public DragToPlace<CommonGameClass> {
 public:
  CheeseGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Task<> Settle(Piece item, Slot place) override;

  Ref<Animator> truckRig;
  Ref<Sprite> plank;  // on which the items stand
  std::string animationTruckIn = "in", animationTruckOut = "out";
  ClipPtr intro, outro, carSound;
  std::vector<ClipPtr> tasks;        // the first one before, the others after each item but the last
  std::vector<ClipPtr> compliments;  // one for each item

 private:
  Task<> DropItems();
  Task<> DriveAway();
};

}  // namespace cheese::game2
