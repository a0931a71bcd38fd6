// A signal between scenes: a data asset that any component may raise, and listeners that answer it.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/scene.h"
#include "toolkit/storage/engine_events.h"

namespace toolkit {

class GameEventListener;

class GameEvent {
 public:
  virtual ~GameEvent() = default;
  void Fields(engine::FieldList&) {}

  virtual void AddListener(engine::Ref<GameEventListener> listener);  // once, however often it is added
  virtual void RemoveListener(engine::Ref<GameEventListener> listener);
  void Invoke();  // the last one that came answers first

 private:
  std::vector<engine::Ref<GameEventListener>> _eventListeners;
};

class GameEventListener : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("event", _event)("response", _response); }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnEventInvoked() { _response(); }

  std::shared_ptr<GameEvent> _event;
  CustomEngineEvent _response;
};

}  // namespace toolkit
