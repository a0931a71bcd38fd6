// Steps the world until a task has ended, while threads and servers work in real time.
#pragma once

#include <unistd.h>

#include <functional>
#include <optional>
#include <stdexcept>

#include "engine/scene/web.h"
#include "engine/scene/world.h"

inline void StepUntil(const std::function<bool()>& condition) {
  for (int i = 0; i < 10000 && !condition(); ++i) {
    usleep(500);
    engine::StepWeb();
    engine::World::Now().Step();
  }
  if (!condition()) throw std::runtime_error("it did not happen");
}

// Until all requests are answered, and what follows from the answers has had its time.
inline void StepUntilNobodyAsks() {
  constexpr int kQuietSteps = 20;
  for (int quiet = 0; quiet < kQuietSteps; quiet = engine::WebRequest::IsAnyUnderWay() ? 0 : quiet + 1) {
    usleep(500);
    engine::World::Now().Step();
  }
}

template <class T>
T Await(engine::Task<T> task) {
  struct Waiter : engine::Component {
    engine::Task<> Take(engine::Task<T> awaited) { value = co_await awaited; }
    std::optional<T> value;
  };
  const engine::Ref<Waiter> waiter = engine::MakeObject("waiter").Add<Waiter>();
  waiter->Take(task);
  StepUntil([&] { return waiter->value.has_value(); });
  return *waiter->value;
}
