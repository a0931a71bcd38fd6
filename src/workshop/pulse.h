// Instead of this the games use minigame/kit/pulse.h.
#pragma once

#include <optional>

#include "engine/scene/tasks.h"
#include "engine/scene/tweens.h"

namespace workshop {

// Draws attention to its object: a pause, some pulses, a pause, and so on.
class Pulse : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override { _counter = _pulseCount; }  // begins with the pause
  void OnEnabled() override;
  void OnDisabled() override;
  void Play();
  void Stop();

  int _pulseCount = 2;
  float _pulseTime = 0.5f;  // seconds to grow, and as many to shrink
  float _pulseDelay = 5;    // seconds
  float _pulseScale = 1.1f;
  bool _isPlayingOnEnable = true;

 private:
  engine::Task<> PulseOnAndOn(engine::CancelToken token);
  int _counter = 0;
  std::optional<engine::CancelSource> playing_;
};

}  // namespace workshop
