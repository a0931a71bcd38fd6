// A parental gate that the test answers, in place of a grown-up.
#pragma once

#include "parents/parental_gate_math.h"

struct Gate : parents::ParentalGateMath {
  void OnCreated() override {}
  void OnDestroyed() override {}
  void Show(engine::Callback<> right, engine::Callback<> closed, bool) override { onSuccess = right, onFail = closed; }
  engine::Callback<> onSuccess, onFail;
};
