// The third task: four steps are put in order, so that three little ducks can hop up to their mother.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"

namespace littering::game1 {
using namespace minigame;

// A step that is drawn onto the place of another one changes places with it.
class LitteringGame1Mini3 : public DragToPlace<> {
 public:
  LitteringGame1Mini3();
  void Fields(FieldList& f) override;
  void OnStart() override;

  Task<> Play();

  void Moved(Piece piece) override;
  void Missed(Piece piece) override { CheckForOrder(piece); }
  void ShowHint() override;

 private:
  Task<> Introduction();
  Task<> ShuffleItems();
  Task<> AnimateChicks();
  Task<> MoveDuckToMother(int index);
  void CheckForOrder(Piece piece);
  bool AreInOrder();

  std::vector<Ref<Actor>> chicks;
  std::vector<Ref<SceneObject>> duckPoses;  // where they gather, six hops, then a last place for each
  Ref<Actor> motherDuck, pexo;
  ClipPtr intro, intro2, task, funPexo, sadDuckSound;
  std::vector<ClipPtr> funDuckChilderSounds;
  Completion<> gameEnded;
};

}  // namespace littering::game1
