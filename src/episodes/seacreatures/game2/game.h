// Who lives in the sea? Whoever is tapped rightly swims into the picture, and the others look on.
#pragma once

#include "episodes/seacreatures/game2/rigs.h"
#include "episodes/seacreatures/game2/shelf.h"

namespace seacreatures::game2 {

class GameController : public RoundsGame {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> StartIteration(Iteration iteration, ClipPtr prompt, bool isLastIteration) override;

 private:
  void OnItemSelect(Ref<ItemView> itemView);
  Task<> PlayRightReaction(Ref<ItemView> itemView);
  Task<> PlayWrongReaction(Ref<ItemView> itemView);

  Ref<ShelfController> _shelfController;
  Ref<ItemsRigsController> _itemsRigsController;
  Ref<CharacterHandsController> _characterHands;
  ClipPtr WrongSound;
};

}  // namespace seacreatures::game2
