// Pexo and Zumel get ready for bed: a cookie, milk, pyjamas, a pillow, a blanket. For each there is a small puzzle of
// shapes, and then the two of them have what was made. At the end they fall asleep, and the light goes out.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/drag_to_place.h"

namespace pillow::game3 {
using namespace minigame;

struct IterationHolder {
  void Fields(FieldList& f);

  Ref<SceneObject> iterationParent;                             // switched off but for its round
  std::vector<Ref<SceneObject>> iterationItems, iteratorSlots;  // belong together by their names
  Ref<Sprite> centerItem;                                       // what the puzzle is about
  ClipPtr introVoice, newRigSound;

  // ---- how the two act it out
  std::string move, clothes;              // clothes: none, or what they put on
  std::vector<Ref<SceneObject>> bedding;  // that they get
  float seconds = 1;
};

class PillowGame3 : public DragToPlace<CommonGameClass> {
 public:
  PillowGame3();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Verdict Judge(Piece item, Slot slot) override;
  void Touched() override { HintController::HideHint(); }  // the hint counts on
  void Refused(Piece item, Slot slot) override;
  Task<> Settle(Piece item, Slot slot) override;
  void Placed(Piece, Slot) override { ChooseToShowHint(); }
  void TurnsHome(Piece) override { ChooseToShowHint(); }
  void ShowHint() override;

 private:
  using Friends = std::vector<Ref<Actor>>;
  Task<> Iteration(std::size_t number);
  Task<> IterationFinished(std::size_t number);
  void ChooseToShowHint();
  void GoToBed();
  Task<> Outro();

  std::vector<IterationHolder> iterationHolders;
  Ref<Sprite> mainPuzzleBackground, lightRoomBeds, lightRoomWOBeds, darkRoom;
  Friends skeletonAnimation123, skeletonAnimation45;  // on their feet, and in their beds
  ClipPtr intro, task, wrong_action, outro;
  Piece from;  // what the hand shows
  int wrongTaskCounter = 0;
};

}  // namespace pillow::game3
