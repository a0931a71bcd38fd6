// Somebody thinks of a thing, and a bubble shows its shape. The child taps the thing that looks like it. When all things
// of a round have been found, the lamps of the Christmas tree go on, and somebody else thinks of other things.
#pragma once

#include "episodes/christmas/game1/views.h"
#include "minigame/common_game_class.h"
#include "minigame/hint_timers.h"

namespace christmas::game1 {

// One picture with its things, of which a round has several to choose from.
class IterationView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override { ItemView::OnClick->Add(this, &IterationView::ItemOnClick); }
  void OnDestroyed() override { ItemView::OnClick->Remove(this, &IterationView::ItemOnClick); }

  void SetItemsClickable(bool clickable);
  Task<> RefreshViewAsync(int index);  // this thing is thought of
  Task<> PlayRightAsync(int index);
  Task<> PlayCompleteAsync() { return _treeView->Activate(); }

  std::vector<Ref<ItemView>> Items;  // in the order in which they are asked for
  Ref<CharacterView> _character;
  Ref<BubbleView> _bubbleView;
  Ref<TreeView> _treeView;
  std::shared_ptr<ItemSettingsConfig> _itemSettingsConfig;
  Event<Ref<ItemView>> OnItemClick;

 private:
  void ItemOnClick(Ref<ItemView> item) { OnItemClick(item); }
};

class IterationController : public Component {
 public:
  void Fields(FieldList& f) override { f("_characterTypeType", _characterTypeType)("IterationViews", IterationViews); }

  void Init();
  void Start();
  void SetViewActive(bool active) { _currentIterationView->Object().SetActive(active); }

  CharacterType _characterTypeType = CharacterType::Pexo;
  std::vector<Ref<IterationView>> IterationViews;
  Event<> OnIterationComplete;

 private:
  void CheckItemClick(Ref<ItemView> item);
  Task<> PlayRightReactionAsync();
  Task<> CompleteAsync();
  void AskForItem();

  Ref<IterationView> _currentIterationView;
  int _currentItemIndex = 0;
};

// The next round comes behind a dark screen.
class GameTransition : public Component {
 public:
  void Fields(FieldList& f) override { f("_transitionSprite", _transitionSprite); }
  Task<> PlayTransition(Ref<IterationController> next, Ref<IterationController> previous);
  Ref<Sprite> _transitionSprite;
};

// Where the hand taps when a child has done nothing for a while.
class HintController : public Component {
 public:
  void Fields(FieldList& f) override { f("_tapHint", _tapHint); }
  void OnCreated() override { *Instance = this; }
  void StartHint(Ref<IterationView> layout, int index);
  void StopHint() { _tapHint->StopHint(); }

  static inline PerRun<Ref<HintController>> Instance;
  Ref<TapHint> _tapHint;
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { *Instance = this; }
  Task<> Introduction() override;
  Task<> EndGame() override;

  static CharacterSounds GetSoundsByCharacter(CharacterType type);  // none of them when there are none

  static inline PerRun<Ref<GameController>> Instance;
  std::vector<Ref<IterationController>> _iterations;
  Ref<GameTransition> _gameTransition;
  std::shared_ptr<game1::GameSounds> GameSounds;

 private:
  Task<> InitTask();
  void NextIteration() { NextIterationAsync(); }
  Task<> NextIterationAsync();
  int _currentIterationIndex = -1;
};

// Of the running game.
inline std::shared_ptr<GameSounds> Sounds() { return (*GameController::Instance)->GameSounds; }

}  // namespace christmas::game1
