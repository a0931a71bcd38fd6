// Instead of this the games use the hooks of their components, such as OnClick: engine/scene/scene.h.
#pragma once

#include "engine/scene/scene.h"
#include "toolkit/storage/engine_events.h"

namespace workshop {

// Passes a click on its object on to whoever the scene has wired.
class ClickCollider : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("clickHandler", _clickHandler); }
  void OnClick(engine::Pointer& pointer) override;

  toolkit::CustomEngineEvent _clickHandler;
};

}  // namespace workshop
