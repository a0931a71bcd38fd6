// The queue. Whoever stands at its head and has his thing goes home, the others move up, and new ones come.
#pragma once

#include <deque>
#include <vector>

#include "episodes/ants/game3/ant_view.h"

namespace ants::game3 {

using ItemsQueue = std::deque<ItemDataRef>;

class AntsController : public Component {
 public:
  void Fields(FieldList& f) override;

  void Init(ItemsQueue itemsQueue);  // what the ants will want, one after the other
  Task<> UpdateAntsQueue();          // ends when the new ones have arrived
  Task<> MeetForParty();             // all of them, in a row
  Ref<AntView> GetFirstAnt() const { return _antsQueue.empty() ? nullptr : _antsQueue.front(); }
  Event<> OnCompleted;  // nobody is left

  Ref<AntView> AntTemplate;
  Ref<SceneObject> StartPivot, EndPivot;
  std::vector<Ref<SceneObject>> Pivots;  // the places, from the head on: each further to the right than the one before

 private:
  bool CanShowNext() const { return !_itemsQueue.empty() && !_freePositions.empty(); }
  Task<> ShowNext();
  void TryMoveQueue();
  Task<> UpdateBubbles(CancelToken token);

  std::shared_ptr<QueueSettings> _queueSettings;
  std::shared_ptr<GameSounds> _gameSounds;
  std::vector<Ref<SceneObject>> _freePositions;  // nobody stands there or is on the way to it
  ItemsQueue _itemsQueue;
  std::deque<Ref<AntView>> _antsQueue;  // the head first
  std::vector<Task<>> _moveTasks;       // of those who have come in this update
  CancelSource _showBubbleSource;
};

}  // namespace ants::game3
