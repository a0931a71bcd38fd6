// The room is made ready for Halloween: a shelf brings all things, and the child drags each one to its place.
#pragma once

#include "episodes/halloween/game1/game_item.h"
#include "minigame/common_game_class.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/hint_timers.h"
#include "minigame/shelf_controller.h"

namespace halloween::game1 {
using minigame::CommonDragAndDropSystem::CommonShelfController;
using minigame::CommonDragAndDropSystem::DragAndDropBase;

class GameController;

// Stands above all things.
class DragAndDropHandler : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;
  void CustomActionWhenPointerDown() override;
  void CustomActionWhenPointerUp() override;
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) override;
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) override;

  Ref<GameController> _gameContoller;
};

struct GameAudio {
  void Fields(FieldList& f);
  ClipPtr IntroVO, OutroVO, TaskVO, GameWinSFX;
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override {}
  Task<> Introduction() override;

  void HighliteSlot(Ref<CommonDraggableElement> item);
  void StopHighlite();
  void OnItemPlacedCorrectly(Ref<CommonDraggableElement> item);  // on its way to its place
  void StartHint() { _hintManager->ChooseToShowDragHint(_shelf->GetHeighestShelfItem()); }
  void StopHint();

  Ref<DragAndDropHandler> _dragAndDropHandler;
  Ref<CommonShelfController> _shelf;
  std::vector<GameItem> _items;  // in the order of the things in the scene
  Ref<HintManager> _hintManager;
  std::shared_ptr<GameAudio> _gameAudio;

 private:
  Task<> NewGame();
  void CheckForCompletion();
  Task<> HandleGameCompleted();
  GameItem& Of(Ref<CommonDraggableElement> item);

  int _completedItems = 0;
  int _currentHighliteItemIndex = -1;
};

}  // namespace halloween::game1
