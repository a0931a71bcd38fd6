/*
 * Keeps the listeners of an event, which join when enabled and leave when disabled.
 */
#include "toolkit/game_event.h"

#include <algorithm>

namespace toolkit {

static const engine::Registered<GameEventListener> kGameEventListener("toolkit/GameEventListener");

void GameEvent::AddListener(engine::Ref<GameEventListener> listener) {
  // Adding a listener twice has no effect, so it is called once per Invoke.
  if (std::ranges::find(eventListeners_, listener) == eventListeners_.end()) eventListeners_.push_back(listener);
}

void GameEvent::RemoveListener(engine::Ref<GameEventListener> listener) { std::erase(eventListeners_, listener); }

void GameEvent::Invoke() {
  // Walks a copy, as listeners may join or leave while being called. The last added goes first;
  // one that joins meanwhile waits for the next Invoke.
  const auto now = eventListeners_;
  for (auto listener = now.rbegin(); listener != now.rend(); ++listener)
    if (*listener &&
        std::ranges::find(eventListeners_, *listener) != eventListeners_.end())  // an answer may end others
      (*listener)->OnEventInvoked();
}

void GameEventListener::OnEnabled() {
  if (event) event->AddListener(this);
}
void GameEventListener::OnDisabled() {
  if (event) event->RemoveListener(this);
}

}  // namespace toolkit
