#pragma once

#include "engine/scene/tweens.h"

namespace toolkit {

// Switches itself off at the start, so a scene file leaves it active. Its window grows and shrinks.
class Popup : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  virtual void Show();
  virtual void Hide();

  engine::Ref<engine::SceneObject> _window;  // none: it is there or not at once
};

}  // namespace toolkit
