#pragma once

#include "engine/world.h"

namespace parents {

// The catalogue of the maker's other apps. One for the whole run.
class ShelfData : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<ShelfData>> instance;
  void OnStart() override {
    if (*instance) return;
    *instance = this;
    Survive(Object());
  }
};

}  // namespace parents
