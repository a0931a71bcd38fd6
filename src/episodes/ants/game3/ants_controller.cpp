/*
 * Runs the queue with three lists: wishes still to come, ants in line and free places. Init has to
 * come before UpdateAntsQueue, which sends served ants off, closes the gaps, lets new ants in and
 * then opens the bubbles. Ants that have left stay below this object, where MeetForParty finds
 * them again.
 */
#include "episodes/ants/game3/ants_controller.h"

#include <algorithm>
#include <utility>

namespace ants::game3 {

static const Registered<AntsController> kAntsController("ants.game3/AntsController");

void AntsController::Fields(FieldList& f) {
  f("AntTemplate", AntTemplate)("StartPivot", StartPivot)("EndPivot", EndPivot)("Pivots", Pivots);
  f("_queueSettings", _queueSettings)("_gameSounds", _gameSounds);
}

void AntsController::Init(ItemsQueue itemsQueue) {
  _freePositions = Pivots;
  _itemsQueue = std::move(itemsQueue);
}

Task<> AntsController::UpdateAntsQueue() {
  _moveTasks.clear();
  TryMoveQueue();
  while (CanShowNext()) co_await ShowNext();
  co_await All(_moveTasks);
  PlaySoundEffect(_gameSounds->AntIdle);
  if (_antsQueue.empty() && _itemsQueue.empty()) OnCompleted();
  // Cancel ends the bubble round of an earlier update, and Renew provides a fresh token for the
  // next one.
  _showBubbleSource.Cancel();
  _showBubbleSource.Renew();
  UpdateBubbles(_showBubbleSource.Token());
}

Task<> AntsController::MeetForParty() {
  constexpr float kEnd = 5.5f;
  const auto ants = Object().GetBelow<AntView>();
  // The row goes from 5.5 down to -5.5: six ants stand 11 / 5 = 2.2 apart, at 5.5, 3.3, 1.1 and so
  // on. The max avoids a division by zero when there is only one.
  const float apart = 2 * kEnd / static_cast<float>(std::max<std::size_t>(ants.size() - 1, 1));
  std::vector<Task<>> ways;
  for (const auto& ant : ants) ways.push_back(ant->ComeBack(kEnd - apart * static_cast<float>(ways.size())));
  co_await All(ways);
}

void AntsController::TryMoveQueue() {
  // A served ant behind an unserved one has to wait. If the second is served before the first,
  // both leave in the same update.
  while (!_antsQueue.empty() && _antsQueue.front()->IsCompleted) {
    const Ref<AntView> served = _antsQueue.front();
    _antsQueue.pop_front();
    served->MoveTo(EndPivot->Position(), false);
    _freePositions.push_back(served->Pivot);
  }
  // From the front on, each ant takes the first free place to its left. With places 0 and 1 free,
  // the ant at 2 goes to 0, leaving 1 and 2; the ant at 3 then takes 1, leaving 2 and 3.
  for (const auto& ant : _antsQueue) {
    const auto ahead = std::ranges::find_if(
        _freePositions, [&](const auto& place) { return place->Position().x < ant->Pivot->Position().x; });
    if (ahead == _freePositions.end()) continue;
    const Ref<SceneObject> left = std::exchange(ant->Pivot, *ahead);
    _freePositions.erase(ahead);
    _freePositions.push_back(left);
    ant->MoveTo(ant->Pivot->Position(), !ant->IsCompleted);
  }
}

Task<> AntsController::ShowNext() {
  _showBubbleSource.Cancel();
  const Ref<SceneObject> place = _freePositions.front();
  _freePositions.erase(_freePositions.begin());
  const Ref<AntView> ant = Copy(AntTemplate->Object(), Object()).Get<AntView>();
  _antsQueue.push_back(ant);
  ant->Object().SetPosition(StartPivot->Position());
  ant->Init(_itemsQueue.front(), place);
  _itemsQueue.pop_front();
  // The new ant is counted already: with a limit of 3 the third is activated on arrival, the
  // fourth is not.
  _moveTasks.push_back(ant->MoveTo(place->Position(), _antsQueue.size() <= _queueSettings->InteractableAntCount));
  co_await Seconds(_queueSettings->DelayBetweenAnts);
}

Task<> AntsController::UpdateBubbles(CancelToken token) {
  // A copy, because the queue can change during the pauses.
  const auto ants = _antsQueue;
  for (std::size_t i = 0; i < std::min(ants.size(), _queueSettings->InteractableAntCount); ++i) {
    if (!ants[i]->IsCompleted) ants[i]->ShowBubble();
    co_await Seconds(_queueSettings->DelayBetweenBubbles, token);
  }
}

}  // namespace ants::game3
