// The fryer switches itself on. The child taps the slices; each flies into the oil and turns golden.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "episodes/coloradobeetle/game3/game.h"
#include "minigame/kit/idle_hint.h"

namespace coloradobeetle::game3 {

class ColoradoBeetleGame3Mini3 : public ColoradoBeetleGame3Stage {
 public:
  void Fields(FieldList& f) override;
  void Launch(Ref<ColoradoBeetleGame3> gameController) override;
  void OnPointerDown(Pointer& finger) override;

  Ref<Animator> buttonToSwitchOn;             // knows "button-animation", and its parent "oil-boiled"
  Ref<SceneObject> potatoPieceParent, plate;  // each piece has the pictures "1", half fried, and "2", fried
  float plateX = 0, piecesX = 0;              // where they slide to
  Ref<Sprite> fryerSlot;                      // its front
  std::vector<Ref<SceneObject>> slots;        // places in the oil, as many as pieces
  Ref<Animator> mainCamera;                   // knows "game-4-view"
  Ref<AudioSource> oilLoopSound;
  ClipPtr round_1_outro, round_2_intro, round_2_task, timerSound;
  std::vector<ClipPtr> putChipIntoSounds;

 private:
  Task<> OnButtonSwitcherPressed();
  Task<> Fry(Ref<SceneObject> piece);
  Task<> Finish();
  void ChooseToShowHint();

  std::size_t counterOfPieces = 0;
  IdleHint hint;
};

}  // namespace coloradobeetle::game3
