// What is hot, and what is cold? One thing after the other comes onto the shelf and is dragged to its side. At the end
// the hot ones stand in a row once more: nobody touches these.
#pragma once

#include "episodes/safety/game1/item.h"
#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/steps.h"

namespace safety::game1 {

// The pieces are the things below it, the slots the areas of both sides.
class SafetyGame1 : public DragToPlace<CommonGameClass> {
 public:
  SafetyGame1();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  void OnPointerDown(Pointer& finger) override;
  bool MayTake(Piece piece) override { return inPlay_ && piece->Get<SafetyGame1Item>() == inPlay_; }
  Verdict Judge(Piece piece, Slot area) override;
  void Taken(Piece) override;
  Task<> Settle(Piece piece, Slot area) override;
  void CameHome(Piece) override { BackOnShelf(); }
  void ShowHint() override;

 private:
  using Item = Ref<SafetyGame1Item>;
  Task<> StartScene();
  Task<> EnableShelf(bool canShowShelf);
  Task<> NextIteration();
  Task<> BackOnShelf();
  Task<> FinishScene();
  void RiseBehindTheTable();
  void TapInstalled(Item item);

  std::vector<Item> _itemsList;  // those that are still to come
  Item inPlay_;                  // on the shelf
  std::vector<Item> _hotItemList;
  std::vector<Ref<SceneObject>> _slotsForFinishScene;
  Ref<SceneObject> _shelf, _shelfPlaceInScene, _hidePlace, _hotHand, _coldHand, _hotSide, _coldSide;
  Ref<SceneObject> _finishBackground;
  Ref<Actor> hero;
  Ref<SceneObject> heroAtTheEnd;
  ClipPtr _intro, _outro;
  std::vector<ClipPtr> _listOfcompliments, _listOfDangerousItemWrong;
  LinesNowAndThen _listOfDangerousInstalledItemTap;
  ClipPtr _objectRight, _itemAppear, _handsAppear, _shelfAppearSound, _finalSound;
};

}  // namespace safety::game1
