// One part is missing in Brosker's machine. When the right one is in, its pointer climbs from lamp to lamp.
#pragma once

#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"

namespace constructor::game1 {
using namespace minigame;

class ConstructorGame1 : public DragToPlace<CommonGameClass> {
 public:
  ConstructorGame1();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Verdict Judge(Piece detail, Slot) override { return detail->tag == "1" ? Verdict::Right : Verdict::Wrong; }
  void TurnsHome(Piece) override { hint.Restart(); }  // it counts from then on
  Task<> Settle(Piece detail, Slot slot) override;
  void ShowHint() override;

  std::vector<Ref<SceneObject>> bulbs;  // the first child of each is its light
  Ref<SceneObject> arrow, particlesParent, from, to;
  ClipPtr round_1_intro, round_1_task, round_2_outro;

 private:
  Task<> Sweep();
  Task<> EndAnimation();
  void Light(std::size_t bulb);
};

}  // namespace constructor::game1
