// A shelf at the right edge of the screen. It offers a few things at a time and is filled up after each one that has found
// its place:
//
//   class Tree : public FilledShelf<CommonGameClass> {     // or without it: a part of a game
//    public:
//     Tree() { places = {.count = 3, .top = 0.25f, .apart = 0.25f}; }
//     void ShelfIsThere() override { PlayVoiceOver(task); }
//     Task<> Install(Piece item, Slot slot) override { ... }
//     Task<> ShelfIsEmpty() override { ... }
//   };
#pragma once

#include <set>

#include "engine/pictures/sprite.h"
#include "minigame/kit/drag_to_place.h"

namespace christmasstar {
using namespace minigame;

template <class Base = Component>
class FilledShelf : public DragToPlace<Base> {
 public:
  FilledShelf();
  void Fields(FieldList& f) override;

  struct Places {
    int count = 3;
    float top = 0.25f,
          apart = 0.25f;  // of the shelf's height: where the first one is, from the middle, and the next ones
    float scale = 0;      // of the things there; 0: so that the shelf is wide enough
  } places;
  Ref<SceneObject> shelf, bigShelf;  // the big one is for long phones
  ClipPtr wrongSound, objectPutSound, getSound, shelfAppearSound;

  void HideShelfAndThings();  // at the beginning
  Task<> EnableShelf(bool canShowShelf);

  // ---- what a game adds
  virtual void ShelfIsThere() = 0;
  virtual Task<> Install(Piece item, Slot slot) = 0;  // the thing lies on its slot
  virtual Task<> ShelfIsEmpty() = 0;

  void Taken(Piece item) override;
  void Refused(Piece item, Slot slot) override;
  void CameHome(Piece item) override;
  Task<> Settle(Piece item, Slot slot) override;

 private:
  Task<> AlignObjectsOnShelf();
  Ref<SceneObject> chosenShelf_;
  std::set<std::string> busy_;  // things that shake their heads or fly home
  bool needAlignItemsInShelf = false;
  int _nextSortLayer = 100;
};

extern template class FilledShelf<Component>;
extern template class FilledShelf<CommonGameClass>;

}  // namespace christmasstar
