// A book of animals whose stickers have fallen out. Page by page the child finds the one that fits the shadow.
#pragma once

#include "minigame/kit/drag_to_place.h"
#include "minigame/kit/steps.h"

namespace nature::game2 {
using namespace minigame;

class Book;
class NatureGame2Shelf;

// Stands above the stickers. Each has the name of its page.
class NatureGame2 : public DragToPlace<CommonGameClass> {
 public:
  NatureGame2();
  void Fields(FieldList& f) override;
  void StartGame() override;
  Task<> Introduction() override;

  Verdict Judge(Piece sticker, Slot place) override;
  void Taken(Piece sticker) override;
  void Moved(Piece sticker) override;
  void Refused(Piece sticker, Slot place) override;
  Task<> Settle(Piece sticker, Slot place) override;

 private:
  Task<> NextIteration();
  Task<> FinishCurrentIteration();
  Task<> FinishGame();
  Task<> PauseWrongAudio();
  Ref<SceneObject> Page() const { return _pageList.at(_currentIteration - 1); }

  Ref<Book> _book;
  Ref<SceneObject> _purposeOnPage;          // the middle of the shadow
  std::vector<Ref<SceneObject>> _pageList;  // each with "place", the shadow, and "full", the picture
  Ref<NatureGame2Shelf> _shelf;
  ClipPtr _intro, _outro, _task, _getObject, _page;
  ClipsInTurn _listWrong, _listCompliments;

  std::size_t _currentIteration = 0;  // counted from 1
  int _wrongAction = 0;               // since the task was last said
  bool _canPlayWrongAudio = true;
};

}  // namespace nature::game2
