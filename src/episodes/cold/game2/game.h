// A snowman is finished. One after the other, the places of what he still needs are seen on him, and the child drags
// the right thing there: first to his body, then to his head, which comes near for that, and last to all of him.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"

namespace cold::game2 {
using namespace minigame;

class ColdGame2 : public DragToPlace<CommonGameClass> {
 public:
  ColdGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Task<> Settle(Piece item, Slot silhouette) override;

  // What belongs to the body or the head lies below it, and comes and goes with it. A thing of several parts has a
  // silhouette with as many.
  std::vector<Ref<SceneObject>> itemsParent, slotsParent;  // one of each for each round
  Ref<SceneObject> body, head, headSil;
  Ref<Actor> rig;         // who has built him
  Ref<SceneObject> rack;  // on which the things lie
  ClipPtr intro, task, outro;
  ClipPtr appeareanceSoundEffect;
  ClipPtr finalSoundEffect_1;

 private:
  void HideAllItems();
  void ShowNextSilhouette();
  Task<> ShowNextItems();
  Task<> PutParts(Piece item, Slot silhouette);
  void PutWhole(Piece item, Slot silhouette);
  Task<> ShowHead();
  void ShowFriend(bool on);
  Task<> ShowBody();
  Task<> Finish();

  std::size_t currentRound = 0, currentSlotId = 0;
  std::vector<Slot> currentSlots;
  Vec2 headInitialScale, headTargetPos;
};

}  // namespace cold::game2
