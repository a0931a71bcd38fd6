/*
 * Sends an agent from one point to another with the particles playing.
 */
#include "workshop/shopping_game1_hint_controller.h"

#include "engine/base/log.h"

namespace workshop {

static const engine::Registered<ShoppingGame1HintController> kHint("workshop/ShoppingGame1HintController");

void ShoppingGame1HintController::Fields(engine::FieldList& f) {
  RouteHint::Fields(f);
  f("_hintAgent", _hintAgent);
}

void ShoppingGame1HintController::ShowHint(engine::Vec2 pointFrom, engine::Vec2 pointTo) {
  // The agent has to stand at the start before it is sent off, since it walks from where it is.
  _hintAgent->Object().SetPosition(pointFrom);
  _hintAgent->GoTo(pointTo);
  _particles->Play();
  engine::Log("ShowHint");
}

}  // namespace workshop
