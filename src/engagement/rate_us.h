#pragma once

#include "engine/world.h"

namespace engagement {

// Asks for a rating in the store, once the app has been played for a while.
class RateUs : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<RateUs>> instance;
  void OnStart() override {
    if (*instance) return;
    *instance = this;
    Survive(Object());
  }
};

}  // namespace engagement
