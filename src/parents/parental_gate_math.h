#pragma once

#include "engine/world.h"

namespace parents {

// A sum that only grown-ups solve. Without an instance nobody can be asked, and what lies behind stays closed.
class ParentalGateMath : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<ParentalGateMath>> instance;
  bool isPopupShown = false;

  // One of the two is called once: after the right answer, or when the gate is closed without it.
  virtual void Show(engine::Callback<> /*callbackOnSuccess*/, engine::Callback<> callbackOnFail, bool /*withAnimation*/) {
    callbackOnFail();
  }
};

}  // namespace parents
