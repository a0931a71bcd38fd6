#pragma once

#include <optional>

#include "engine/tasks.h"
#include "engine/tweens.h"

namespace toolkit {

// Draws attention to its object: a pause, some pulses, a pause, and so on.
class Pulse : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override { counter_ = pulseCount; }  // begins with the pause
  void OnEnabled() override;
  void OnDisabled() override;
  void Play();
  void Stop();

  int pulseCount = 2;
  float pulseTime = 0.5f;  // seconds to grow, and as many to shrink
  float pulseDelay = 5;    // seconds
  float pulseScale = 1.1f;
  bool isPlayingOnEnable = true;

 private:
  engine::Task<> PulseOnAndOn(engine::CancelToken token);
  int counter_ = 0;
  std::optional<engine::CancelSource> playing_;
};

}  // namespace toolkit
