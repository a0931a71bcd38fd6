// Tulma tidies up the lost things in the bushes. All have a twin but one, which belongs on the shelf: the child finds
// the pairs until that one is left. Three rounds with five, seven and nine things.
#pragma once

#include "engine/screen/figure_actor.h"
#include "episodes/lost/game1/item.h"
#include "minigame/common_game_class.h"
#include "minigame/common_game_sounds.h"
#include "minigame/input/recent_touch_only_input.h"
#include "minigame/kit/idle_hint.h"
#include "minigame/kit/steps.h"

namespace lost::game1 {
using namespace minigame;

class Lost1GameShelf : public Component {
 public:
  void Fields(FieldList& f) override { f("_markActiveSlots", _markActiveSlots); }
  void AppearMarkActive(std::size_t Slotnumber);  // from 1 on

 private:
  std::vector<Ref<SceneObject>> _markActiveSlots;
};

class LostGame1 : public CommonGameClass {
 public:
  using Item = Ref<LostGame1Item>;

  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override { return NextIteration(); }
  void OnUpdate() override;

  std::vector<Item> _listItems;  // templates, one of each kind
  Ref<SceneObject> _listCurrentItemsParents;
  std::vector<Ref<SceneObject>> _listBushPositions, _slotsPositions;
  Ref<Lost1GameShelf> _shelf;
  Ref<Actor> tulma;
  Ref<RecentTouchOnlyInput> input;
  ClipPtr _intro, _outro, _itemAppear, _rightSound;
  std::vector<ClipPtr> _tasks;  // one for each round
  ClipsInTurn _listOfcompliments, _listOfWrongs;
  std::shared_ptr<CommonGameSounds> _commonGameSounds = CommonGameSounds::Usual();
  IdleHint hint;

  std::vector<Item> _currentItemList;  // those that still lie in the bushes; the odd one to the last
  bool _isTouchEnable = false;

 private:
  Task<> NextIteration();
  void CurrentIterationSettings();
  void HandleTouch(Vec2 touchPosition);
  Task<> MatchItems(Item one, Item other);
  Task<> ActionWrong(Item one, Item other);
  Task<> FinishCurrentIteration();
  Task<> HandleGameCompleted();
  void ShowHint();

  Item _checkedItem;  // the first one of a pair
  double checkedAt_ = 0;
  std::size_t _currentIteration = 0;  // from 1 on
};

}  // namespace lost::game1
