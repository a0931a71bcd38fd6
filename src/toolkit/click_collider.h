#pragma once

#include "engine/scene.h"
#include "toolkit/engine_events.h"

namespace toolkit {

// Passes a click on its object on to whoever the scene has wired.
class ClickCollider : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("clickHandler", _clickHandler); }
  void OnClick(engine::Pointer& pointer) override;

  CustomEngineEvent _clickHandler;
};

}  // namespace toolkit
