/*
 * Waits for the delay, then calls actionResponse. Each InvokeAction overwrites routine_, the one
 * handle that ResetActionDelay stops, so earlier calls are out of its reach.
 */
#include "toolkit/postponed_action.h"

namespace toolkit {

static const engine::Registered<PostponedAction> kPostponedAction("toolkit/PostponedAction");

void PostponedAction::Fields(engine::FieldList& f) {
  f("delay", delay)("actionResponse", actionResponse);
  f.Does("InvokeAction", &PostponedAction::InvokeAction).Does("ResetActionDelay", &PostponedAction::ResetActionDelay);
}

void PostponedAction::InvokeAction() { routine_ = Run(Respond()); }

engine::Routine PostponedAction::Respond() {
  co_await engine::Seconds(delay);
  actionResponse();
}

}  // namespace toolkit
