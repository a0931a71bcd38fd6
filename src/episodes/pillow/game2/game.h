// It rains, and Pexo wants to go for a walk before he goes to bed. Five times a shelf offers clothes, and the child
// brings the ones that keep him warm and dry.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "minigame/common_game_class.h"
#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/steps.h"

namespace pillow::game2 {
using namespace minigame;

struct Round {
  void Fields(FieldList& f) { f("items", items)("clothes", clothes); }
  std::vector<Piece> items;  // the right one is tagged "right"
  std::string clothes;       // the move with which the hero wears it
};

class PillowGame2GameController : public DragToPlace<CommonGameClass> {
 public:
  PillowGame2GameController();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Verdict Judge(Piece item, Slot) override { return item->tag == "right" ? Verdict::Right : Verdict::Wrong; }
  void Refused(Piece, Slot) override;
  Task<> Settle(Piece, Slot) override { co_return; }  // he puts it on at once
  void ShowHint() override;

 private:
  Round& Now() { return rounds[_currentIteration]; }
  void SetNewClothes();

  Ref<Actor> _skeleton;
  Ref<Sprite> _shelf;
  std::vector<Ref<SceneObject>> _shelfPosition;
  std::vector<Round> rounds;
  Ref<SceneObject> _hinrPlace;
  ClipPtr _intro, _task, _outro, _wrong, _appearSound, _appearItem;
  ClipsInTurn _compliments, _rightList;

  std::size_t _currentIteration = 0;
  int _wrongCount = 0;
  double canPlayWrongAt_ = 0;
};

}  // namespace pillow::game2
