// Every call from the layer into a component: it knows whose code runs, and an error ends the call, not the app.
#pragma once

#include <exception>

#include "engine/scene/scene.h"

namespace engine {

void TellError(const Component& component, Hook hook, const char* what);  // logged once for each place

template <class F>
void Guarded(Component& component, Hook hook, F&& call) {
  if (!component.Has(hook)) return;
  Running running(&component);
  try {
    call();
  } catch (const std::exception& e) {
    TellError(component, hook, e.what());
  }
}

}  // namespace engine
