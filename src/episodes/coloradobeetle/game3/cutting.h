// The potato is cut along three lines. The knife goes down its path as far as the finger does.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/animator.h"
#include "episodes/coloradobeetle/game3/game.h"
#include "minigame/kit/idle_hint.h"

namespace coloradobeetle::game3 {

// In each view, what is tagged "1" is the knife's path, "2" its end, "3" the knife, and "4" stays after the cut; so
// does what is tagged "10" in a line. There is one view more than lines: the slices.
class ColoradoBeetleGame3Mini2 : public ColoradoBeetleGame3Stage {
 public:
  void Fields(FieldList& f) override;
  void Launch(Ref<ColoradoBeetleGame3> gameController) override;
  void OnPointerDown(Pointer& finger) override;
  void OnDrag(Pointer& finger) override;
  void OnPointerUp(Pointer&) override;

  std::vector<Ref<SceneObject>> allStages, lines;
  Ref<Animator> mainCamera;  // knows "game-3-view"
  ClipPtr round_1_intro, round_1_task, showLinesSound, getSound;
  std::vector<ClipPtr> cuttingPotatoSounds;

 private:
  Task<> Introduction();
  void PrepareLine();
  Task<> Cut();
  Task<> CloseView(Ref<SceneObject> view, Ref<SceneObject> line);
  void StartHint();

  std::size_t currentRoundID = 0;
  std::vector<Vec2> bezierPositions;
  Ref<SceneObject> knife, slot, objectToDrag;
  IdleHint hint;
};

}  // namespace coloradobeetle::game3
