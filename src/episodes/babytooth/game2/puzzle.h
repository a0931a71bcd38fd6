// A tooth in five parts. They fly to the sides, the child puts them together again, and the tooth laughs.
#pragma once

#include "engine/figure_actor.h"
#include "engine/sprite.h"
#include "minigame/common_game_sounds.h"
#include "minigame/kit/drag_to_place.h"

namespace babytooth::game2 {
using namespace minigame;

class BabyToothPuzzle : public DragToPlace<CommonGameClass> {
 public:
  BabyToothPuzzle();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void Taken(Piece) override { PlaySoundEffect(_commonGameSounds->GetSoundEffect); }
  void Refused(Piece, Slot) override { PlaySoundEffect(_commonGameSounds->WrongSoundEffect); }
  Task<> Settle(Piece part, Slot place) override;

 private:
  Task<> ShufflePart();
  Task<> EndAnimation();

  Ref<Actor> faceRig;
  Ref<Sprite> wholeTooth;  // white, over all the parts
  Ref<Actor> hippo;        // comes to see it
  ClipPtr round_2_task, round_2_outro;
  std::shared_ptr<CommonGameSounds> _commonGameSounds;
};

}  // namespace babytooth::game2
