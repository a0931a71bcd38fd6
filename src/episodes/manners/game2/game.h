// Tulma is ill, and a basket is packed for her. Of three things that come each time, one is good to eat.
#pragma once

#include "engine/screen/figure_actor.h"
#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/steps.h"

namespace manners::game2 {
using namespace minigame;

// The right things come in their order, each with two of the wrong ones. They wait above the screen.
class MannersGame2 : public DragToPlace<CommonGameClass> {
 public:
  MannersGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Verdict Judge(Piece item, Slot basket) override;
  Task<> Settle(Piece item, Slot basket) override;

 private:
  Task<> NextIteraton();
  Task<> AppearObjects();
  Task<> DisappearObjects();

  std::vector<Ref<SceneObject>> _rightItems, _wrongItems;
  std::vector<Ref<SceneObject>> _appearGameItemPlaces;  // side by side
  std::vector<Ref<SceneObject>> _placesInBasket;        // for the right items, in their order
  Ref<SceneObject> _hintMap;                            // shows what is wanted
  Ref<Actor> hero;
  ClipPtr _intro, _outro, _objectRight;
  ClipsInTurn _listOfcompliments;
  std::size_t _currentIteration = 0;
};

}  // namespace manners::game2
