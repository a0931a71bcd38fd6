#include "toolkit/storage/game_event.h"

#include <algorithm>

namespace toolkit {

static const engine::Registered<GameEventListener> kGameEventListener("toolkit/GameEventListener");

void GameEvent::AddListener(engine::Ref<GameEventListener> listener) {
  if (std::ranges::find(_eventListeners, listener) == _eventListeners.end()) _eventListeners.push_back(listener);
}

void GameEvent::RemoveListener(engine::Ref<GameEventListener> listener) { std::erase(_eventListeners, listener); }

void GameEvent::Invoke() {
  const auto now = _eventListeners;
  for (auto listener = now.rbegin(); listener != now.rend(); ++listener)
    if (*listener &&
        std::ranges::find(_eventListeners, *listener) != _eventListeners.end())  // an answer may end others
      (*listener)->OnEventInvoked();
}

void GameEventListener::OnEnabled() {
  if (_event) _event->AddListener(this);
}
void GameEventListener::OnDisabled() {
  if (_event) _event->RemoveListener(this);
}

}  // namespace toolkit
