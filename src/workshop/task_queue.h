// Runs jobs one after another, in the order in which they were handed in, from any thread.
//
//   TaskQueue queue;
//   queue.Enqueue([path] { Delete(path); });
//   Job<int> count = queue.Enqueue([path] { return CountLines(path); });
//   const int lines = co_await OnMainLoop(count);      // frames go on meanwhile
//
// A job that returns a Job ends when that one ends. One that throws does not stop those behind it: its error stays in
// its own Job. Jobs run beside the main loop, so they touch no objects of the scene.
//
// Instead of this the app uses tasks: engine/scene/tasks.h.
#pragma once

#include <condition_variable>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <vector>

#include "engine/scene/tasks.h"

namespace workshop {

// What a thread still has to run. A step appends those that may follow it, so a long queue does not grow the stack.
struct Steps {
  using Step = std::function<void(Steps&)>;
  std::deque<Step> waiting;
  static void Run(Step first);
};

class JobState {
 public:
  bool IsOver() const;
  void Wait() const;  // stops this thread until the job is over
  void Rethrow() const;

  // Runs the step at once when this is over, else on the thread that ends it, right afterwards.
  void Then(Steps::Step step);
  void End(std::exception_ptr error, Steps& steps);

 private:
  mutable std::mutex lock_;
  mutable std::condition_variable ended_;
  bool over_ = false;
  std::exception_ptr error_;
  std::vector<Steps::Step> then_;
};

template <class T>
struct JobStateOf : JobState {
  std::optional<std::conditional_t<std::is_void_v<T>, std::monostate, T>> value;
};

template <class T = void>
class Job {
 public:
  explicit Job(std::shared_ptr<JobStateOf<T>> state) : state_(std::move(state)) {}
  bool IsOver() const { return state_->IsOver(); }
  T Get() const {  // waits for its end; throws what the job threw
    state_->Wait();
    state_->Rethrow();
    if constexpr (!std::is_void_v<T>) return *state_->value;
  }

 private:
  friend class TaskQueue;
  std::shared_ptr<JobStateOf<T>> state_;
};

class TaskQueue {
 public:
  // On a thread of its own, unless the last job is still known to somebody: then on this thread when that one is over,
  // else on the thread that ends it.
  template <class F>
  auto Enqueue(F function) {
    using Result = std::invoke_result_t<F&>;
    using Value = typename ValueOf<Result>::Type;
    if constexpr (!std::is_void_v<Result> && requires { function == nullptr; })
      if (function == nullptr) throw std::invalid_argument("there is no function to enqueue");

    auto state = std::make_shared<JobStateOf<Value>>();
    Start(state, [state, function = std::move(function)](Steps& steps) mutable {
      try {
        if constexpr (!std::is_same_v<Result, Value>) {
          const auto inner = function().state_;
          return inner->Then([state, inner](Steps& after) { state->End(Take(*inner, *state), after); });
        } else if constexpr (std::is_void_v<Result>) {
          function();
        } else {
          state->value.emplace(function());
        }
        state->End(nullptr, steps);
      } catch (...) {
        state->End(std::current_exception(), steps);
      }
    });
    return Job<Value>(state);
  }

 private:
  template <class T>
  struct ValueOf {
    using Type = T;
  };
  template <class T>
  struct ValueOf<Job<T>> {
    using Type = T;
  };
  template <class T>
  static std::exception_ptr Take(const JobStateOf<T>& from, JobStateOf<T>& to) {
    to.value = from.value;
    try {
      from.Rethrow();
    } catch (...) {
      return std::current_exception();
    }
    return nullptr;
  }
  void Start(std::shared_ptr<JobState> job, Steps::Step step);

  std::mutex lock_;
  std::weak_ptr<JobState> lastJob_;
};

template <class T>
engine::Task<T> OnMainLoop(Job<T> job) {
  co_await engine::Until([&] { return job.IsOver(); });
  co_return job.Get();
}

}  // namespace workshop
