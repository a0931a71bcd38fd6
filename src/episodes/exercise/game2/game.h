// Morning exercises with Pexo. A poster asks for a pose, cards on a shelf show some, and the child hangs the right card
// up. Then Pexo does the exercise.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/tap_hero.h"

namespace exercise::game2 {
using namespace minigame;

// Something that shows a pose: a card on the shelf, or the poster that asks for it. Its name is that of the pose: "up".
class ExerciseGame2Item : public Component {
 public:
  void Fields(FieldList& f) override { f("_sprite", _sprite)("pexo", pexo); }
  void OnCreated() override { Pose(); }

  void Pose();
  void AppearItem();  // from nothing to full size
  void DisappearItem(float seconds = 0.2f) { Fade(0, seconds); }
  void Fade(float alpha, float seconds);

 private:
  Ref<Sprite> _sprite;  // the card
  Ref<Actor> pexo;      // stands on it, in the pose
};

class ExerciseGame2 : public DragToPlace<CommonGameClass> {
 public:
  ExerciseGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Verdict Judge(Piece card, Slot poster) override;
  void Missed(Piece) override { hint.Restart(); }
  Task<> Settle(Piece card, Slot poster) override;

 private:
  Task<> ShowShelf(Slot poster);
  void HideShelf();
  void HangUpAll();
  Task<> PlayRigAnimation(std::string pose);

  Ref<SceneObject> _shelf, _shelfPosInGame, _shelfHidePos;
  Ref<Actor> rig;
  Ref<TapHero> tappable;
  ClipPtr introAC, taskAC, outroAC, right_left_AC, up_AC, down_AC;
};

}  // namespace exercise::game2
