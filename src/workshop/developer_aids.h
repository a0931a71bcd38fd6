// What only developers and testers look at.
#pragma once

#include "engine/screen/canvas_items.h"

namespace workshop {

// "ver 1.2.0 (34)" on its own label.
class AppBuild : public engine::Component {
 public:
  void OnStart() override;
};

// Its object is not there in the app.
class DebugBehavior : public engine::Component {
 public:
  void OnCreated() override;
};

// Frames a second, smoothed. Restart twice in quick succession loads the scene anew.
class FPSMeter : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f.Does("Restart", &FPSMeter::Restart); }
  void OnCreated() override;
  void OnUpdate() override;
  void Restart();

 private:
  engine::Ref<engine::Label> _fps;
  float _deltaTime = 0;
  double _lastTapTime = 0;
};

}  // namespace workshop
