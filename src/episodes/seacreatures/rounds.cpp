#include "episodes/seacreatures/rounds.h"

#include "minigame/multi_touch_manager.h"

namespace seacreatures {

void RoundsGame::Fields(FieldList& f) {
  f("_itemSettings", _itemSettings)("ItemsCount", ItemsCount)("Intro", Intro)("Tasks", Tasks)("Outro", Outro);
  f("WinSound", WinSound);
}

Task<> RoundsGame::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await NextFrame();
  SetupIterations();
  PlayVoiceOver(Intro);
  NextIteration();
}

// Everything is asked for once. What lies beside it comes again only when nearly all others have been there.
void RoundsGame::SetupIterations() {
  GameItems targets, others, unused;
  for (const GameItem& item : _itemSettings) (item.IsTargetItem ? targets : others).push_back(item);
  const auto beside = static_cast<std::size_t>(ItemsCount - 1);
  for (const GameItem& target : targets) {
    if (unused.size() <= beside) {
      unused = others;
      Shuffle(unused);
    }
    Iteration iteration{{target}};
    iteration.GameItems.insert(iteration.GameItems.end(), unused.end() - ItemsCount + 1, unused.end());
    unused.resize(unused.size() - beside);
    Shuffle(iteration.GameItems);
    _iterations.push_back(iteration);
  }
  Shuffle(_iterations);
}

Task<> RoundsGame::NextIteration() {
  const std::size_t index = next_++;
  if (index >= _iterations.size()) return CompleteGame();
  return StartIteration(_iterations[index], index > 0 ? Tasks.at(index - 1) : nullptr, next_ == _iterations.size());
}

Task<> RoundsGame::CompleteGame() {
  co_await PlaySoundEffectAsync(WinSound);
  Celebrate();
  co_await PlayVoiceOver(Outro);
  EndGame();
}

}  // namespace seacreatures
