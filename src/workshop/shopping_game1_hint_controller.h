// A trail that finds its way over the walkable ground by itself. The games lead theirs along ways that they know.
//
// Instead of this the games use minigame/hint_controller.h.
#pragma once

#include "minigame/kit/walker.h"

namespace workshop {

class ShoppingGame1HintController : public minigame::RouteHint {
 public:
  void Fields(engine::FieldList& f) override;
  void ShowHint(engine::Vec2 pointFrom, engine::Vec2 pointTo);

  engine::Ref<engine::WalkAgent> _hintAgent;  // carries the particles
};

}  // namespace workshop
