// Three friends have been out for Halloween, and each collects something else. Four times three treats come, and the
// child drops each one into the right bucket.
#pragma once

#include "minigame/common_game_class.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/hint_timers.h"

namespace halloween::game3 {
using namespace minigame;
using minigame::CommonDragAndDropSystem::CommonDraggableElement;
using minigame::CommonDragAndDropSystem::DragAndDropBase;

class GameController;

// Stands above all treats.
class DragAndDropHandler : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;
  void CustomActionWhenPointerDown() override;
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) override;
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) override;

  Ref<GameController> _gameController;
};

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr IntroVO, OutroVO, TaskVO;
  std::vector<ClipPtr> ItemAppear;  // for the first, the second and the third treat
  ClipPtr GameWinSFX;
};

// The treats of one round.
class Iteration : public Component {
 public:
  void Fields(FieldList& f) override { f("Items", Items)("_centerY", _centerY); }

  // Side by side, in any order, with the middle one in the middle of the screen. They wait above it.
  void ShuffleItemsPosition(float hideYPos, float spacing);
  Task<> ShowBySlideIn();
  Task<> ShowByScaleIn();

  std::vector<Ref<CommonDraggableElement>> Items;  // in the order of the buckets that they belong into
  float _centerY = 0;                              // the height at which they can be taken

 private:
  void LetAppear(std::size_t number);
  std::vector<Ref<CommonDraggableElement>> shuffledItems;  // from the left
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  Task<> CheckForComplete();  // a treat is on its way into its bucket
  void StartHint();
  void StopHint() { _hintManager->StopHint(); }
  void PlayAppearSound(std::size_t index);

  static inline PerRun<Ref<GameController>> Instance;
  float _itemsHideYPos = 8, _spacing = 0;
  std::vector<Ref<Iteration>> _iterations;
  std::vector<Ref<SceneObject>> _slots;
  Ref<DragAndDropHandler> _dragHandler;
  Ref<HintManager> _hintManager;
  std::shared_ptr<GameAudio> _gameAudio;

 private:
  void SetupSlots();
  void ShuffleSlots();
  Task<> NewGame();
  Task<> NewIteration();
  void SetupItems(Ref<Iteration> iteration);
  Task<> FinishGame();
  Ref<Iteration> Current() const { return _iterations.at(static_cast<std::size_t>(_currentIterationIndex)); }

  std::vector<int> _iterationIndexes{0, 1, 2, 3};  // not played yet
  int _completedIterations = 0, _completedItems = 0;
  int _currentIterationIndex = 0;
  static constexpr int _totalItemsInIteration = 3;
};

}  // namespace halloween::game3
