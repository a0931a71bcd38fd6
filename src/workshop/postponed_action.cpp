/*
 * Waits for the set delay in a routine and then fires the configured response, unless
 * `ResetActionDelay` stops the routine first.
 */
#include "workshop/postponed_action.h"

namespace workshop {

static const engine::Registered<PostponedAction> kPostponedAction("workshop/PostponedAction");

void PostponedAction::Fields(engine::FieldList& f) {
  f("delay", _delay)("actionResponse", _actionResponse);
  f.Does("InvokeAction", &PostponedAction::InvokeAction).Does("ResetActionDelay", &PostponedAction::ResetActionDelay);
}

void PostponedAction::InvokeAction() { _routine = Run(Respond()); }

engine::Routine PostponedAction::Respond() {
  // Stopping the routine during this wait keeps the response from firing.
  co_await engine::Seconds(_delay);
  _actionResponse();
}

}  // namespace workshop
