#pragma once

#include "engine/tasks.h"
#include "toolkit/engine_events.h"

namespace toolkit {

// Does something some time after it was asked.
class PostponedAction : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void InvokeAction();
  void ResetActionDelay() { routine_.Stop(); }  // of the last call only

  float delay = 1;  // seconds
  CustomEngineEvent actionResponse;

 private:
  engine::Routine Respond();
  engine::Task<> routine_;
};

}  // namespace toolkit
