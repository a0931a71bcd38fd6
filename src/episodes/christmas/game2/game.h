// Three friends dress up for Christmas. In each iteration everybody thinks of a piece of clothing, the pieces drop in from
// above, and the child drags each one to whoever wants it. After the last iteration they cheer.
#pragma once

#include "episodes/christmas/game2/character.h"
#include "minigame/common_game_class.h"
#include "minigame/drag_and_drop_base.h"
#include "minigame/hint_timers.h"

namespace christmas::game2 {
using minigame::CommonDragAndDropSystem::DragAndDropBase;

using Items = std::vector<Ref<CommonDraggableElement>>;

// Stands above all pieces. Its slots are the characters' areas, in the order of the characters.
class DragDropHandler : public DragAndDropBase {
 public:
  void Fields(FieldList& f) override;
  void CustomActionWhenPointerDown() override;
  void CustomActionWhenReturnToBackCompleted(Ref<CommonDraggableElement> itemToReturn) override;
  void CustomActionWhenWrong(bool largeDistanceButSame) override;
  void CustomActionWhenObjectPutInPlace(Ref<CommonDraggableElement> itemToPlace, Ref<SceneObject> slot) override;

  Ref<GameController> _gameController;
};

class GameController : public CommonGameClass {
 public:
  void Fields(FieldList& f) override;
  void StartGame() override { Setup(); }
  Task<> Introduction() override;
  Task<> EndGame() override;

  void OnItemRegistered(Ref<CommonDraggableElement> item, int characterIndex);  // accepted, and on its way
  void OnItemWrong(int characterIndex);
  void StartHint() { _hintManager->ChooseToShowDragHint(GetCurrentItemsList()); }
  void StopHint() { _hintManager->StopHint(); }
  void PlaySound(ClipPtr clip);

  std::vector<Ref<CharacterController>> _characters;
  std::shared_ptr<GameSettings> _gameSettings;
  std::shared_ptr<GameAudio> _audio;
  Ref<DragDropHandler> _dragDropHandler;
  Ref<HintManager> _hintManager;
  Ref<Sprite> plank;  // under the pieces that can be taken

 private:
  void Setup();
  Task<> NewGame();
  Task<> NewIteration();
  Task<> ShowItems(Items items);
  void SetupHiddenPosition(const Items& items);
  void ShowPlank(const Items& items);
  void SetupItems(const Items& items);
  Task<> Dress(Ref<CharacterController> character, ClothType type);
  Task<> EndIteration();

  void BlockTouch(bool status, bool onlyItems = false);
  Items GetCurrentItemsList() const;

  int _iterationIndex = 0;
  std::size_t _completedItems = 0;  // characters that have what they want in this iteration
};

}  // namespace christmas::game2
