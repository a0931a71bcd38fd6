// Instead of this the app uses tasks: engine/scene/tasks.h.
#pragma once

#include "engine/scene/tasks.h"
#include "toolkit/storage/engine_events.h"

namespace workshop {

// Does something some time after it was asked.
class PostponedAction : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void InvokeAction();
  void ResetActionDelay() { _routine.Stop(); }  // of the last call only

  float _delay = 1;  // seconds
  toolkit::CustomEngineEvent _actionResponse;

 private:
  engine::Routine Respond();
  engine::Task<> _routine;
};

}  // namespace workshop
